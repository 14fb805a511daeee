/*
 * Shows a queued job as a card whose header opens and closes the details. Both the short and the
 * long content are handed to the collapsible body, which fades between them, while the start
 * button stays below and does not depend on whether the card is open. The only state held here is
 * that open flag; job data, pending state and the actions come from the caller.
 */
import ChevronsRight from 'lucide-react-native/icons/chevrons-right';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatDuration, formatLayerThicknessMm, formatVolumeMl } from '../../../i18n/format';
import { useTranslation } from '../../../i18n/useTranslation';
import { StartJobButton } from '../../../printer/StartJobButton';
import { Icon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { AnimatedChevron } from '../../../ui/AnimatedChevron';
import { CollapsibleInfoBody } from './CollapsibleInfoBody';
import { DetailItem } from '../../../prints/DetailItem';
import { FullJobDetailsRow } from './FullJobDetailsRow';
import { CardFrame, PrintCardSeparator } from '../../../prints/CardFrame';
import { PrintName } from '../../../prints/PrintName';

interface NextInQueueCardProps {
  printName?: string;
  material?: string | null;
  /**
   * Zero is a real amount and shows as '0 mL'; only null and undefined show as unknown.
   */
  quantityMl?: number | null;
  userDisplayName?: string | null;
  /**
   * Used when the display name is missing or empty.
   */
  username?: string | null;
  layerThicknessMm?: number | null;
  totalDurationMs?: number | null;
  /**
   * Null leaves the row out instead of showing it as unknown; 0 still shows a count.
   */
  modelsCount?: number | null;
  /**
   * Missing or empty leaves the row out.
   */
  printSettingsName?: string | null;
  showStart?: boolean;
  /**
   * While it is true, a press on the start button is not passed on.
   */
  startPending?: boolean;
  /** The job cannot start now. */
  startDisabled?: boolean;
  onStartPress?: () => void;
  /**
   * Without it the row that leads to the full details is not shown.
   */
  onJobDetailsPress?: () => void;
}

/**
 * Stands for a missing value, so that a row keeps its place when its fact is not known.
 */
const UNKNOWN = '--';

/** The job that the printer takes up next. */
export function NextInQueueCard({
  printName,
  material,
  quantityMl,
  userDisplayName,
  username,
  layerThicknessMm,
  totalDurationMs,
  modelsCount,
  printSettingsName,
  showStart = false,
  startPending,
  startDisabled,
  onStartPress,
  onJobDetailsPress,
}: NextInQueueCardProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Starts closed, and is lost when the card unmounts.
  const [expanded, setExpanded] = useState(false);

  const tagIconLook = { size: 18, strokeWidth: 2, color: colors.background };
  // The loose comparison with null also catches undefined, while a plain truth test would turn 0
  // into unknown.
  const volume = quantityMl == null ? UNKNOWN : formatVolumeMl(quantityMl);
  const thickness = layerThicknessMm == null ? UNKNOWN : formatLayerThicknessMm(layerThicknessMm);
  // This element and the next one appear in both the short and the long content, so they are built
  // once and the two cannot differ. Both contents are mounted at the same time and the one not in
  // use is hidden from accessibility, so a test that includes hidden elements finds these texts
  // twice.
  const totalMaterialItem = <DetailItem icon={Icon.Drops} label={t('printInfo.totalMaterial')} value={volume} />;
  const estimatedTimeItem = (
    <DetailItem icon={Icon.ClockNine} label={t('printInfo.estimatedTime')} value={formatDuration(totalDurationMs)} />
  );

  // The details row and the start button sit outside the header's touchable, so pressing them does
  // not also open or close the card.
  return (
    <CardFrame testID="next-in-queue-card">
      <Touchable
        aria-expanded={expanded}
        onPress={() => setExpanded((isOpen) => !isOpen)}
        style={styles.header}
        testID="next-in-queue-header"
      >
        <View style={styles.eyebrow}>
          <View style={styles.tag}>
            <Text style={styles.tagLabel}>{t('printerView.nextInQueue')}</Text>
            <ChevronsRight {...tagIconLook} />
          </View>
          <AnimatedChevron expanded={expanded} size={20} />
        </View>
        <View style={styles.name}>
          <PrintName name={printName || UNKNOWN} />
        </View>
      </Touchable>
      <CollapsibleInfoBody
        expanded={expanded}
        collapsed={
          <View style={styles.details}>
            {totalMaterialItem}
            {estimatedTimeItem}
          </View>
        }
      >
        <View style={styles.details}>
          <DetailItem icon={Icon.Materials} label={t('printInfo.material')} value={material || UNKNOWN} />
          {totalMaterialItem}
          <DetailItem icon={Icon.Profile} label={t('printInfo.user')} value={userDisplayName || username || UNKNOWN} />
          <DetailItem icon={Icon.Layers} label={t('printInfo.layerThickness')} value={thickness} />
          {estimatedTimeItem}
          {printSettingsName ? (
            <DetailItem icon={Icon.Settings} label={t('printInfo.printSettings')} value={printSettingsName} />
          ) : null}
          {modelsCount == null ? null : (
            <DetailItem
              icon={Icon.Cube3d}
              label={t('printInfo.models')}
              value={t('printInfo.partsCount', { count: modelsCount })}
            />
          )}
          {onJobDetailsPress ? <FullJobDetailsRow onPress={onJobDetailsPress} /> : null}
        </View>
      </CollapsibleInfoBody>
      {showStart ? (
        <>
          <PrintCardSeparator />
          <StartJobButton
            disabled={startDisabled}
            pending={startPending}
            onPress={onStartPress}
            testID="printer-controls-start"
          />
        </>
      ) : null}
    </CardFrame>
  );
}

/**
 * The tag and its label may shrink, so a long translation gives way to the chevron beside it. The
 * tag swaps the theme's text and background colors, which is why its icon is drawn in the
 * background color.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: { gap: 16 },
    eyebrow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
    tag: {
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingLeft: 12,
      paddingRight: 8,
      paddingVertical: 4,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.text,
    },
    tagLabel: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 12, color: colors.background },
    name: { flexDirection: 'row' },
    details: { gap: 16 },
  });
