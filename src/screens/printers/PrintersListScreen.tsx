import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useCurrentPrinterCtx } from '../../printer/CurrentPrinter';
import { normalizeStatusFromSkyhub } from '../../printer/normalizeSkyhub';
import { OFFLINE_STATUS, statusLabelI18nKey } from '../../printer/normalizedStatus';
import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { usePrinterAliases } from '../../printer/printerAliases';
import { printerLabel, useVisiblePrinters } from '../../printer/printersQuery';
import { getPrinterDisplayName, printerUsesRestStatus } from '../../printer/printerTypes';
import type { SkyhubPrinter } from '../../printer/skyhubPrinter';
import { HEADER_BAR_HEIGHT } from '../../ui/BlurHeader';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { PageHeader } from '../../ui/PageHeader';
import { scrollPadding } from '../../ui/scrollPadding';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { useGoBack } from '../../ui/useGoBack';

/** The user's printers by name. Choosing one leads back to it. */
export function PrintersListScreen() {
  const { t } = useTranslation();
  const { top, bottom } = useSafeAreaInsets();
  const styles = useThemedStyles(createStyles);
  const goBack = useGoBack();
  const aliases = usePrinterAliases();
  const { data: printers, isLoading } = useVisiblePrinters();
  const { currentPrinter, selectPrinter } = useCurrentPrinterCtx();

  function choose(serial: string) {
    goBack();
    selectPrinter(serial);
  }

  return (
    <View style={styles.screen}>
      <PageHeader title={t('printersSheet.myPrinters')} />
      <FlatList
        data={printers}
        keyExtractor={({ serial }) => serial}
        style={scrollPadding(top + HEADER_BAR_HEIGHT)}
        contentContainerStyle={[styles.list, { paddingTop: top + HEADER_BAR_HEIGHT + 12, paddingBottom: bottom + 24 }]}
        renderItem={({ item }) => (
          <PrinterRow
            printer={item}
            label={printerLabel(item, aliases[item.serial])}
            isCurrent={item.serial === currentPrinter?.serial}
            onChoose={choose}
          />
        )}
        ListEmptyComponent={
          isLoading ? null : <Text style={styles.empty}>{t('printersSheet.noPrintersFound')}</Text>
        }
      />
    </View>
  );
}

interface PrinterRowProps {
  printer: SkyhubPrinter;
  label: string;
  isCurrent: boolean;
  onChoose: (serial: string) => void;
}

function PrinterRow({ printer, label, isCurrent, onChoose }: PrinterRowProps) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const details = useRowDetails(printer);
  return (
    <Touchable
      accessibilityLabel={`${label}, ${details}`}
      aria-selected={isCurrent}
      onPress={() => onChoose(printer.serial)}
      style={styles.row}
      testID={`printer-row-${printer.serial}`}
    >
      <PrinterAvatar state="idle" name={label} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        <Text numberOfLines={1} style={styles.details}>
          {details}
        </Text>
      </View>
      {isCurrent && <VelmarinIcon name={Icon.Checkmark} size={24} color={colors.accent} />}
    </Touchable>
  );
}

/** A realtime printer's REST status can be hours old, so its row names only the model. */
function useRowDetails(printer: SkyhubPrinter): string {
  const { t } = useTranslation();
  const model = getPrinterDisplayName(printer.machine_type_id) ?? t('printersSheet.printerTypeUnknown');
  if (!printerUsesRestStatus(printer)) return model;
  const { labelKey } = normalizeStatusFromSkyhub(printer) ?? OFFLINE_STATUS;
  const key = statusLabelI18nKey(labelKey);
  return key ? `${model} · ${t(key)}` : model;
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.background },
    list: { paddingHorizontal: 16, gap: 8, width: '100%', maxWidth: 640, alignSelf: 'center' },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      padding: 12,
      borderRadius: cornerRadius.xl,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
    texts: { flex: 1, minWidth: 0 },
    label: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16, lineHeight: 24 },
    details: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 20 },
    empty: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 16, textAlign: 'center', padding: 24 },
  });
