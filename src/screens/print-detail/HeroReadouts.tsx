/*
 * Draws the time counters, a label with its value and the age of the figures over the lower edge
 * of the hero picture. The state of the print picks the label and value, while the counters come
 * from the print data and the age of what was told. Figures of now have no age, so the line about
 * the last update is left out.
 */
import { StyleSheet, View } from 'react-native';

import { formatInt } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { useAge, useClock } from '../../platform/clock';
import { HeroCounter, MEDIA_FG, MEDIA_MUTED, MEDIA_TEXT_SHADOW } from '../../printer/HeroCounter';
import { formatTimeAgo } from '../../printer/printerTexts';
import { FittedText } from '../../ui/FittedText';
import { GradientScrim } from '../../ui/GradientScrim';
import { ProgressBar } from '../../ui/ProgressBar';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { counterTime } from './counterTime';
import type { PrintDetailData } from './printDetailData';

/** A remaining time is rounded to whole minutes. */
const STEP_MS = 30_000;

interface HeroReadoutsProps {
  data: PrintDetailData;
  /**
   * Only handed on to counterTime; nothing else here depends on it.
   */
  hasCoarseRemainingTime?: boolean;
  /** When the figures were told; null while they are those of now. */
  toldAt: Date | null;
  /** They lie over a photo or a film. */
  onMedia: boolean;
}

/** Time, layer and outcome of the print, along the lower edge of its pictures. */
export function HeroReadouts({ data, hasCoarseRemainingTime, toldAt, onMedia }: HeroReadoutsProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const age = useAge(toldAt);
  // Rounded down to steps of 30 seconds, so the number stays the same between them: 95 seconds
  // after the telling it is 90000. Figures of now count as age 0.
  const ageMs = useClock((now) => (toldAt ? Math.floor((now - toldAt.getTime()) / STEP_MS) * STEP_MS : 0));
  // The age goes in with the data, so that the counters can allow for the time since the figures
  // were told.
  const { hours, mins } = counterTime(data, hasCoarseRemainingTime, ageMs);
  const { label, value } = useReadout(data);
  // The block takes no touches, so a press on it reaches the picture beneath. The scrim comes
  // first and therefore lies under the bar and the texts.
  return (
    <View pointerEvents="none" style={styles.block}>
      {onMedia && <GradientScrim colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.75)']} style={styles.scrim} />}
      {data.state === 'printing' && <ProgressBar label={`${label} ${value}`} progress={data.progress} />}
      <View style={styles.row}>
        <HeroCounter value={hours} unit={t('jobDetail.unitHours')} onMedia={onMedia} />
        <HeroCounter value={mins} unit={t('jobDetail.unitMinutes')} onMedia={onMedia} />
        <View style={styles.texts}>
          {label && (
            <FittedText lines={2} minimumScale={0.6} style={[styles.label, onMedia && styles.labelOnMedia]}>
              {label}
            </FittedText>
          )}
          {value && <FittedText style={[styles.value, onMedia && styles.valueOnMedia]}>{value}</FittedText>}
          {age !== null && (
            <FittedText lines={2} style={[styles.age, onMedia && styles.labelOnMedia]} testID="print-detail-age">
              {t('printerView.lastUpdated', { timeAgo: formatTimeAgo(age, t) })}
            </FittedText>
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * Gives the label and value for each state; null leaves that text out. There is no default case: a
 * state without its own would return undefined, and taking label and value from it would fail.
 */
function useReadout({ state, currentLayer, totalLayers, finishedDateDisplay }: PrintDetailData) {
  const { t } = useTranslation();
  switch (state) {
    // Nothing has been printed yet, so the label explains the counters beside it and no value is
    // needed.
    case 'queued':
      return { label: t('jobDetail.estPrintTime'), value: null };
    // With 12 of 340 layers the value shows both numbers; a total of 0 counts as not known and
    // shows two dashes instead. Label and value are both set here, which the progress bar relies
    // on for its own label.
    case 'printing':
      return {
        label: t('jobDetail.heroLayerLabel'),
        value: `${formatInt(currentLayer)} / ${totalLayers > 0 ? formatInt(totalLayers) : '--'}`,
      };
    case 'finished':
      return { label: t('jobDetail.heroCompleted'), value: finishedDateDisplay };
    case 'aborted':
      return { label: t('jobDetail.heroAborted'), value: finishedDateDisplay };
    case 'error':
      return { label: t('jobDetail.heroFailed'), value: finishedDateDisplay };
    // A paused print shows the same date field as one that has ended.
    case 'paused':
      return { label: t('jobDetail.heroPaused'), value: finishedDateDisplay };
    // No label claims an outcome, but the date still appears if there is one.
    case 'unknown':
      return { label: null, value: finishedDateDisplay };
  }
}

/**
 * The texts start from a width of 64 and grow into what the counters leave. If less than that is
 * left, the row wraps and they move to a line of their own.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    block: { position: 'absolute', left: 0, right: 0, bottom: 0, gap: 10, padding: 16 },
    scrim: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 102 },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 8 },
    // what a date needs at least
    texts: { flexGrow: 1, flexShrink: 1, flexBasis: 64, alignItems: 'flex-end' },
    label: {
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 20,
      textAlign: 'right',
      color: colors.textSecondary,
    },
    labelOnMedia: { color: MEDIA_MUTED, ...MEDIA_TEXT_SHADOW },
    value: {
      fontFamily: fontFamily.medium,
      fontSize: 14,
      lineHeight: 20,
      fontVariant: ['tabular-nums'],
      textAlign: 'right',
      color: colors.text,
    },
    valueOnMedia: { color: MEDIA_FG, ...MEDIA_TEXT_SHADOW },
    age: {
      fontFamily: fontFamily.regular,
      fontSize: 12,
      lineHeight: 16,
      textAlign: 'right',
      color: colors.textSecondary,
    },
  });
