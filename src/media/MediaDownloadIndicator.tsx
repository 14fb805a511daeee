import type { TFunction } from 'i18next';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { formatMegabytes, formatMegabytesProgress, formatShortDuration } from '../i18n/format';
import { useTranslation } from '../i18n/useTranslation';
import { mediaDownloadEta, mediaDownloadFraction, type MediaDownloadProgress } from '../lib/downloadProgress';
import { Spinner } from '../ui/Spinner';
import { withAlpha, type ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';
import { useMediaDownloadStalled } from './useMediaDownload';

const LARGE_SPINNER_FROM = 40;
const TRACK_OPACITY = 0.25;

interface MediaDownloadIndicatorProps {
  progress?: MediaDownloadProgress | null;
  /** The side in points. */
  size?: number;
  color?: string;
  labelColor?: string;
  /** Tells megabytes and time left, or that the printer keeps the download waiting. */
  showBytes?: boolean;
  testID?: string;
}

/** A ring that fills when the size of the download is known, else a spinner. */
export function MediaDownloadIndicator({
  progress = null,
  size = 64,
  color,
  labelColor,
  showBytes = false,
  testID,
}: MediaDownloadIndicatorProps) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const isStalled = useMediaDownloadStalled(progress);
  const fraction = progress?.received ? mediaDownloadFraction(progress) : null;
  const label = showBytes ? labelOf(progress, isStalled, t) : null;
  const tint = color ?? colors.accent;

  return (
    <View
      accessible
      role="progressbar"
      aria-label={t('printerView.loading')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={fraction === null ? undefined : Math.round(fraction * 100)}
      style={styles.column}
      testID={testID}
    >
      {fraction === null ? (
        <Spinner size={size >= LARGE_SPINNER_FROM ? 'large' : 'small'} color={tint} />
      ) : (
        <ProgressRing fraction={fraction} size={size} color={tint} />
      )}
      {label !== null && <Text style={[styles.label, labelColor != null && { color: labelColor }]}>{label}</Text>}
    </View>
  );
}

function labelOf(progress: MediaDownloadProgress | null, isStalled: boolean, t: TFunction): string | null {
  const waiting = isStalled ? t('jobDetail.downloadWaitingForPrinter') : null;
  if (!progress?.received) return waiting;
  if (mediaDownloadFraction(progress) === null) return joinParts(formatMegabytes(progress.received), waiting);
  const eta = mediaDownloadEta(progress);
  const timeLeft = eta && t('jobDetail.downloadTimeLeft', { duration: formatShortDuration(eta.msRemaining) });
  return joinParts(formatMegabytesProgress(progress.received, progress.total ?? 0), waiting ?? timeLeft);
}

function joinParts(size: string, remark: string | null): string {
  return remark === null ? size : `${size} · ${remark}`;
}

function ProgressRing({ fraction, size, color }: { fraction: number; size: number; color: string }) {
  const width = Math.max(2, size * 0.0625);
  const radius = (size - width) / 2;
  const circumference = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: width, fill: 'none' };
  return (
    <Svg width={size} height={size}>
      <Circle {...circle} stroke={/^#[0-9a-f]{6}$/i.test(color) ? withAlpha(color, TRACK_OPACITY) : color} />
      <Circle
        {...circle}
        stroke={color}
        strokeLinecap="round"
        strokeDasharray={[fraction * circumference, circumference]}
        transform={`rotate(-90 ${size / 2} ${size / 2})`}
      />
    </Svg>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    column: { alignItems: 'center', justifyContent: 'center', gap: 8 },
    label: {
      fontSize: 12,
      letterSpacing: 0.18,
      fontFamily: fontFamily.medium,
      fontVariant: ['tabular-nums'],
      color: colors.text,
      textAlign: 'center',
    },
  });
