/*
 * Shows the visible printers as a page of rows and makes the chosen one current. One height,
 * reckoned from the font scale, holds for all rows, and the list places them by it. A press runs a
 * handler that the rows share: it records a real switch, goes back and then selects the printer.
 * Each row builds its second line from the loaded record, with a status only for printers that
 * rely on REST.
 */
import { memo, useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { normalizeLastPrintFromSkyhub, normalizeStatusFromSkyhub } from '../../printer/model/normalizeSkyhub';
import { OFFLINE_STATUS } from '../../printer/model/normalizedStatus';
import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { statusLook } from '../../printer/statusLook';
import { usePrinterAliases } from '../../printer/choice/printerAliases';
import { printerLabel, useVisiblePrinters } from '../../printer/choice/printersQuery';
import { getPrinterDisplayName, printerUsesRestStatus } from '../../printer/catalogue/printerTypes';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { setNextScreenLoadTrigger } from '../../telemetry/screenLoad';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { PageFrame } from '../../ui/page/PageFrame';
import { usePageScroll } from '../../ui/page/usePageScroll';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { useGoBack } from '../../ui/useGoBack';

/**
 * These sizes go into both the styles and the reckoned row height. A size changed in the styles
 * alone would make the list place its rows wrongly.
 */
const AVATAR_SIZE = 56;
const ROW_PADDING = 12;
const ROW_BORDER = 1;
const ROW_GAP = 8;
const LABEL_LINE_HEIGHT = 24;
const DETAILS_LINE_HEIGHT = 20;

/** The user's printers by name. Choosing one leads back to it. */
export function PrintersListScreen() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const goBack = useGoBack();
  const aliases = usePrinterAliases();
  const { data: printers, isLoading } = useVisiblePrinters();
  const { currentPrinter, selectPrinter } = useCurrentPrinterCtx();
  const currentSerial = currentPrinter?.serial;
  const { fontScale } = useWindowDimensions();
  const textsHeight = (LABEL_LINE_HEIGHT + DETAILS_LINE_HEIGHT) * fontScale;
  // At a font scale of 1 the texts need 44, so the avatar's 56 decides: 56 + 26 + 8 = 90. At 1.5
  // the texts need 66 and the row becomes 100. This holds because both texts are kept to one line;
  // a second line would make the row taller than the list expects.
  const rowHeight = Math.max(AVATAR_SIZE, textsHeight) + 2 * (ROW_PADDING + ROW_BORDER) + ROW_GAP;
  const scroll = usePageScroll();

  // A change of the current printer makes a new handler, and with it the rows are drawn again.
  // Otherwise the handler stays the same from one render to the next, as far as goBack and
  // selectPrinter do, and lets memo spare the rows.
  const choose = useCallback(
    (serial: string) => {
      // Choosing the current printer again just leads back: it is no switch, so neither the event
      // nor the load trigger is set. The trigger is set before going back because it is meant for
      // the screen that comes next.
      if (serial !== currentSerial) {
        trackEvent(AnalyticsEvent.PrinterSwitched, { serial, previous_serial: currentSerial ?? null });
        setNextScreenLoadTrigger('printer_switch');
      }
      goBack();
      selectPrinter(serial);
    },
    [currentSerial, goBack, selectPrinter],
  );

  // With rows of 90, the one at index 3 begins 270 below the top of the content. The empty text
  // waits until loading is over, or it would claim that there are no printers before they arrive.
  return (
    <PageFrame title={t('printersSheet.myPrinters')}>
      <FlatList
        data={printers}
        keyExtractor={({ serial }) => serial}
        // Known places spare the list from measuring every row, and fewer rows off the screen keep a long one smooth.
        getItemLayout={(_, index) => ({ index, length: rowHeight, offset: scroll.contentTop + index * rowHeight })}
        windowSize={5}
        maxToRenderPerBatch={3}
        {...scroll.props}
        renderItem={({ item }) => (
          <PrinterRow
            printer={item}
            label={printerLabel(item, aliases[item.serial])}
            isCurrent={item.serial === currentSerial}
            onChoose={choose}
          />
        )}
        ListEmptyComponent={isLoading ? null : <Text style={styles.empty}>{t('printersSheet.noPrintersFound')}</Text>}
      />
    </PageFrame>
  );
}

/**
 * The handler takes the serial, so one function serves all rows. A closure made for each row would
 * be a new prop on each render and defeat the memo.
 */
interface PrinterRowProps {
  printer: SkyhubPrinter;
  label: string;
  isCurrent: boolean;
  onChoose: (serial: string) => void;
}

/**
 * The avatar is drawn as idle for each printer, so a status is told in words only. The spoken
 * label joins the name and the details, as a screen reader would otherwise not get them as one
 * phrase.
 */
const PrinterRow = memo(function PrinterRow({ printer, label, isCurrent, onChoose }: PrinterRowProps) {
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
      <PrinterAvatar state="idle" name={label} size={AVATAR_SIZE} />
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
});

/** A realtime printer's REST status can be hours old, so its row names only the model. */
function useRowDetails(printer: SkyhubPrinter): string {
  const { t } = useTranslation();
  // Only the text of the look is used below, but statusLook needs the colours to make it.
  const colors = useThemeColors();
  const model = getPrinterDisplayName(printer.machine_type_id) ?? t('printersSheet.printerTypeUnknown');
  if (!printerUsesRestStatus(printer)) return model;
  // A REST printer without a status reads as offline, so its row still says something after the
  // model.
  const status = normalizeStatusFromSkyhub(printer) ?? OFFLINE_STATUS;
  const lastOutcome = normalizeLastPrintFromSkyhub(printer)?.outcome;
  return `${model} · ${statusLook({ ...status, offlineCause: 'printer', lastOutcome }, colors, t).text}`;
}

/**
 * The gap is a margin below each row, the last one included, and so belongs to the row's length.
 * Padding and border lie both above and below, which is why the height counts them twice.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      marginBottom: ROW_GAP,
      padding: ROW_PADDING,
      borderRadius: cornerRadius.xl,
      borderWidth: ROW_BORDER,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
    texts: { flex: 1, minWidth: 0 },
    label: { color: colors.text, fontFamily: fontFamily.medium, fontSize: 16, lineHeight: LABEL_LINE_HEIGHT },
    details: {
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: DETAILS_LINE_HEIGHT,
    },
    empty: {
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 16,
      textAlign: 'center',
      padding: 24,
    },
  });
