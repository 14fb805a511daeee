/*
 * Lays out a drawer row: the avatar, a line with name and time, the edition, the material, and a
 * last line with status and model. The row component works out the values that several parts need,
 * such as the remaining time and the model's name, and small components decide what fills each
 * place. Staleness reaches two of them: the time is faded or gives way to the age of the news, and
 * the status is faded. The status line tries a spinner first, then a needed firmware update, then
 * the look of the status itself.
 */
import { StyleSheet, Text, View } from 'react-native';

import { formatDuration, formatVolumeMl } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { useAge } from '../../platform/clock';
import { getRequiredFirmwareUpdate } from '../../printer/catalogue/firmwareVersion';
import { resolveMaterialCodeName } from '../../printer/catalogue/materials';
import {
  displayRemainingMs,
  getPrinterCanonicalId,
  getPrinterDisplayName,
  getPrinterTypeInfo,
  printerSupportsRealtime,
} from '../../printer/catalogue/printerTypes';
import type { VanguardColourway } from '../../printer/catalogue/colourways';
import {
  type NormalizedActivePrint,
  type NormalizedStatus,
  OFFLINE_STATUS,
} from '../../printer/model/normalizedStatus';
import { normalizeCartridgesFromSkyhub, normalizeTankFromSkyhub } from '../../printer/model/normalizeSkyhubConsumables';
import { type OfflineCause, refineNeedsUpdateStatus } from '../../printer/model/printerModelDerivations';
import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { formatTimeAgo, translateStatusLabel } from '../../printer/printerTexts';
import { type ShownStatus, statusLook } from '../../printer/statusLook';
import { useFirmwares } from '../../skyhub/firmwares';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { Spinner } from '../../ui/Spinner';
import { fontScaleUpTo, isFontLarge, lineLimit } from '../../ui/largeFont';
import { STATUS_DOT_SIZE, StatusDot } from '../../ui/StatusDot';
import { mix, type ThemeColors, withAlpha } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { hasFloorUpdateTarget } from './hasFloorUpdateTarget';
import { DETAIL_LINE_HEIGHT, NAME_LINE_HEIGHT, useListHeights } from './rowHeight';

const AVATAR_SIZE = 66;
/**
 * Serves as opacity for the times and as alpha for the status colour, so that both parts of a
 * stale row fade alike.
 */
const FADED = 0.5;
/** Of the dot before the model's name, with most of its blank. */
const SEPARATOR_WIDTH = 5;
/**
 * Meant for a font scale of 1 and multiplied where it is used: at a scale of 1.5 the name claims
 * 66.
 */
const LEAST_NAME_WIDTH = 44;

/**
 * What is left out describes a settled row: not loading, not stale, and, if it is offline, so
 * because of the printer.
 */
export interface PrintersDrawerItemViewProps {
  printer: SkyhubPrinter;
  displayName: string;
  edition: VanguardColourway | null;
  /**
   * Null reads as offline, or as a spinner while isLoadingStatus is set.
   */
  status: NormalizedStatus | null;
  /** How the print ended that the printer calls finished, where that is known. */
  lastOutcome?: ShownStatus['lastOutcome'];
  activePrint: NormalizedActivePrint | null;
  /** The live status is still being asked for. */
  isLoadingStatus?: boolean;
  /** The printer speaks for itself. Its row also tells what is loaded. */
  isRealtime?: boolean;
  /** What is shown may no longer be true. */
  stale?: boolean;
  /** Until when it is known to have been true. */
  updatedAt?: Date | null;
  /** Why a printer without a status shows none. */
  offlineCause?: OfflineCause;
  isActive: boolean;
  onPress?: (printer: SkyhubPrinter) => void;
}

/** A printer in the drawer: what it does, how long that takes, and what is loaded. */
export function PrintersDrawerItemView(props: PrintersDrawerItemViewProps) {
  const { printer, displayName, edition, status, activePrint, isRealtime, stale = false, isActive, onPress } = props;
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  // The row takes this height whatever its texts need. Another line of text or a larger line
  // height below has to be matched in useListHeights.
  const { row: height } = useListHeights();
  const selected = useSelectedLook(isActive);
  const typeInfo = getPrinterTypeInfo(printer.machine_type_id);
  // Types with a coarse remaining time get a rougher figure here, once, so the fresh and the faded
  // time show the same one. An unknown type leaves the flag undefined.
  const remainingMs = displayRemainingMs(activePrint?.remainingTimeMs, typeInfo?.hasCoarseRemainingTime);
  const material = resolveMaterialCodeName(normalizeTankFromSkyhub(printer)?.materialCode);
  // The type's name can depend on the capabilities that the printer reports. A type without a name
  // gets a translated text, so the status line has something to show for a model.
  const modelName =
    getPrinterDisplayName(printer.machine_type_id, printer.printer_status?.printer_capabilities) ??
    t('printersSheet.printerTypeUnknown');

  // The selected style comes after the row's, as its square corners have to override the round
  // ones. The avatar counts a missing status as offline, even while the status line still shows a
  // spinner. A stale row whose updatedAt is missing keeps its plain remaining time, since there is
  // no age to tell.
  return (
    <Touchable
      aria-selected={isActive}
      onPress={onPress && (() => onPress(printer))}
      style={[styles.row, { height }, selected && [styles.selected, selected]]}
      testID={`printer-list-item-${printer.serial}`}
    >
      <PrinterAvatar
        state={status?.online ? status.state : 'offline'}
        progressPct={activePrint?.progressPct}
        name={displayName}
        size={AVATAR_SIZE}
        outlineColor={selected?.borderColor}
      />
      <View style={styles.texts}>
        <View style={styles.nameLine}>
          <Text numberOfLines={1} style={styles.name}>
            {displayName}
          </Text>
          {stale && props.updatedAt ? (
            <LastKnown updatedAt={props.updatedAt} remainingMs={remainingMs} />
          ) : (
            <RemainingTime remainingMs={remainingMs} />
          )}
        </View>
        {edition && (
          <Text numberOfLines={1} style={styles.edition}>
            {t('printersSheet.vanguardEdition')}
          </Text>
        )}
        {material !== '' && isRealtime && (
          <Text numberOfLines={lineLimit(1)} style={styles.material}>
            {[material, volumeText(printer)].filter(Boolean).join(isFontLarge() ? '\n' : ' · ')}
          </Text>
        )}
        <StatusLine {...props} modelName={modelName} />
      </View>
    </Touchable>
  );
}

/** Null for a row that is not selected. */
function useSelectedLook(isActive: boolean) {
  const { accent, accentVariant, s3, s4 } = useThemeColors();
  // This return has to stay below the hook, which must run on each render whether the row is
  // selected or not.
  if (!isActive) return null;
  // The 'velmarin' accent keeps to the neutral surface colours. Other variants are blended with
  // the accent, by 0.08 for the ground and by 0.3 for the border.
  if (accentVariant === 'velmarin') return { backgroundColor: s3, borderColor: s4 };
  return { backgroundColor: mix(s3, accent, 0.08), borderColor: mix(s4, accent, 0.3) };
}

/**
 * Sums what is left in the cartridges and rounds it to the nearest 100 ml: 130 and 125 make 255,
 * which is shown as 300. A cartridge without a reading adds nothing, and a sum below 50 comes out
 * as 0. Null makes the row drop the volume together with its separator and show the material
 * alone.
 */
function volumeText(printer: SkyhubPrinter): string | null {
  // A type that the catalogue does not know is taken to report its volume. The cartridge status
  // then decides.
  const isReported = getPrinterTypeInfo(printer.machine_type_id)?.reportsCartridgeVolume ?? true;
  if (!isReported || !printer.cartridge_status) return null;
  const ml = normalizeCartridgesFromSkyhub(printer).reduce((sum, { remainingMl }) => sum + (remainingMl ?? 0), 0);
  return formatVolumeMl(Math.round(ml / 100) * 100);
}

/**
 * Draws nothing when the time is unknown or used up, so a print that outlasts its estimate shows
 * no zero or negative time.
 */
function RemainingTime({ remainingMs, isFaded }: { remainingMs: number | null; isFaded?: boolean }) {
  const styles = useThemedStyles(createStyles);
  if (remainingMs === null || remainingMs <= 0) return null;
  return <Text style={[styles.time, isFaded && styles.faded]}>{formatDuration(remainingMs)}</Text>;
}

/** A remaining time is wrong by the age of the news, which then stands in its place. */
function LastKnown({ updatedAt, remainingMs }: { updatedAt: Date; remainingMs: number | null }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const age = useAge(updatedAt);
  // With 100 minutes left, news that is half a minute old keeps "1 h 40 min", only faded, while
  // news of five minutes gives "5m ago". Without a remaining time the age is shown from the start,
  // as "just now".
  if (remainingMs !== null && age < 1) return <RemainingTime remainingMs={remainingMs} isFaded />;
  return (
    <Text style={[styles.age, styles.faded]} testID="printer-list-item-age">
      {formatTimeAgo(age, t)}
    </Text>
  );
}

interface StatusLineProps extends PrintersDrawerItemViewProps {
  modelName: string;
}

/** What the printer does, and its model. */
function StatusLine({ modelName, ...props }: StatusLineProps) {
  const { printer, status, lastOutcome, isLoadingStatus = false, offlineCause = 'printer', stale = false } = props;
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // Loading counts only as long as there is no status at all: one that is already known stays in
  // view. The spinner has the size of the dot whose place it takes.
  if (isLoadingStatus && !status) {
    return (
      <View style={styles.statusLine}>
        <Spinner accessibilityLabel={t('printerView.loading')} size={STATUS_DOT_SIZE} color={colors.textSecondary} />
        <Text style={styles.model}>{modelName}</Text>
      </View>
    );
  }
  // From here on a missing status is handled like an offline one, so the steps below need no null
  // check.
  const shown = status ?? OFFLINE_STATUS;
  // what a printer is at work on, or cannot do alone, is worth more
  const canWait = refineNeedsUpdateStatus(shown, 'needs_update').labelKey !== 'NEEDS UPDATE';
  // The line above asks what the status would become if an update were needed. If the label does
  // not turn into 'NEEDS UPDATE', the status goes first and no firmware is looked up. With an
  // outdated firmware, a ready printer therefore reads "Needs update", while one that prints or
  // has an error keeps its own text.
  const floor = canWait ? null : requiredFirmware(printer);
  // No isFaded is passed on, so the notice keeps its full colour on a stale row.
  if (floor) return <NeedsUpdate serial={printer.serial} floor={floor} modelName={modelName} />;
  const look = statusLook({ ...shown, offlineCause, lastOutcome }, colors, t);
  return <StatusLook {...look} isFaded={stale} modelName={modelName} />;
}

/**
 * Gives the lowest version that the printer has to reach. Null covers both a printer without
 * realtime support and one that needs no update. The floor belongs to the canonical family, so the
 * raw machine type is translated first.
 */
function requiredFirmware(printer: SkyhubPrinter): string | null {
  if (!printerSupportsRealtime(printer)) return null;
  const family = getPrinterCanonicalId(printer.machine_type_id);
  return getRequiredFirmwareUpdate(family, printer.firmware_version)?.floor ?? null;
}

/** In the colour of a warning when there is something that the user can do. */
function NeedsUpdate({ serial, floor, modelName }: { serial: string; floor: string; modelName: string }) {
  const { t } = useTranslation();
  const { warningText, textSecondary } = useThemeColors();
  // The firmwares are asked for in this component and not in the status line, so a row that needs
  // no update does not ask for them.
  const { data: firmwares } = useFirmwares();
  const color = hasFloorUpdateTarget(firmwares, serial, floor) ? warningText : textSecondary;
  return <StatusLook text={translateStatusLabel('NEEDS UPDATE', t)} color={color} modelName={modelName} />;
}

interface StatusLookProps {
  text: string;
  color: string;
  isFaded?: boolean;
  modelName: string;
}

/**
 * Where the model finds no room beside the status, it begins the next line, and its separator is cut off. In a large font
 * it always does.
 */
function StatusLook({ text, color, isFaded = false, modelName }: StatusLookProps) {
  const styles = useThemedStyles(createStyles);
  // The colour itself is thinned instead of the whole line, so the dot and the text fade while the
  // model beside them keeps its strength.
  const shownColor = isFaded ? withAlpha(color, FADED) : color;
  // At a font scale of 1 the line's gap is 9 and the negative margin takes back 5, which leaves 4
  // between the status and the separator. When the model wraps, the same margin pushes the
  // separator over the left edge, where the line's hidden overflow cuts it. The non-breaking space
  // keeps the separator on the same line as the model's first word. The gap and the margin
  // therefore have to change together.
  return (
    <View style={styles.statusLine}>
      <View style={styles.status}>
        <StatusDot color={shownColor} />
        <Text style={[styles.statusText, { color: shownColor }]} testID="printer-list-item-status">
          {text}
        </Text>
      </View>
      {isFontLarge() ? (
        <Text style={[styles.model, styles.wholeLine]}>{modelName}</Text>
      ) : (
        <Text style={[styles.model, { marginLeft: -SEPARATOR_WIDTH * fontScaleUpTo(Infinity) }]}>
          {`·\u00a0${modelName}`}
        </Text>
      )}
    </View>
  );
}

/**
 * The time, the age, the status and the model spread this first and then set what differs. The age
 * has to undo the capitals after the spread, or "5m ago" would be shown in upper case.
 */
const smallCaps = {
  fontSize: 12,
  lineHeight: DETAIL_LINE_HEIGHT,
  letterSpacing: 0.2,
  textTransform: 'uppercase',
} as const;

/**
 * The name's flex basis is reckoned while the sheet is being made, so it holds the font scale of
 * that moment. The status may take the full width and its text may shrink, so a long status breaks
 * within the row instead of running out of it.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingLeft: 12,
      paddingRight: 16,
      // the avatar's round lies in the round end of the row
      borderTopLeftRadius: 100,
      borderBottomLeftRadius: 100,
      borderTopRightRadius: cornerRadius.l,
      borderBottomRightRadius: cornerRadius.l,
      outlineOffset: -2,
    },
    selected: {
      borderTopLeftRadius: 0,
      borderBottomLeftRadius: 0,
      borderTopRightRadius: 0,
      borderBottomRightRadius: 0,
      borderTopWidth: 1,
      borderBottomWidth: 1,
    },
    texts: { flex: 1, minWidth: 0 },
    faded: { opacity: FADED },
    nameLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
    name: {
      flexGrow: 1,
      flexShrink: 1,
      // what leaves no more room beside it goes into the next line
      flexBasis: LEAST_NAME_WIDTH * fontScaleUpTo(Infinity),
      minWidth: 0,
      color: colors.text,
      fontFamily: fontFamily.medium,
      fontSize: 16,
      lineHeight: NAME_LINE_HEIGHT,
    },
    time: { ...smallCaps, fontFamily: fontFamily.bold, color: colors.text },
    age: { ...smallCaps, textTransform: 'none', fontFamily: fontFamily.medium, color: colors.text },
    edition: {
      fontFamily: fontFamily.vanguard,
      fontSize: 13,
      lineHeight: DETAIL_LINE_HEIGHT,
      color: colors.accent,
    },
    material: {
      fontFamily: fontFamily.regular,
      fontSize: 13,
      lineHeight: DETAIL_LINE_HEIGHT,
      color: colors.textSecondary,
    },
    statusLine: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      columnGap: SEPARATOR_WIDTH + 4,
      overflow: 'hidden',
    },
    wholeLine: { width: '100%' },
    status: { maxWidth: '100%', flexDirection: 'row', alignItems: 'baseline', gap: 4 },
    statusText: { ...smallCaps, flexShrink: 1, fontFamily: fontFamily.bold },
    model: { ...smallCaps, flexShrink: 1, fontFamily: fontFamily.regular, color: colors.textSecondary },
  });
