import { StyleSheet, View } from 'react-native';

import { useThemeColors } from './theme/themeStore';

interface ProgressBarProps {
  /** What goes on, for screen readers. */
  label: string;
  /** From 0 to 100. */
  progress?: number;
  color?: string;
}

export function ProgressBar({ label, progress = 0, color }: ProgressBarProps) {
  const colors = useThemeColors();
  const percent = Math.min(100, Math.max(0, progress));
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(percent)}
      style={[styles.track, { backgroundColor: colors.border }]}
    >
      <View style={[styles.fill, { width: `${percent}%`, backgroundColor: color ?? colors.accent }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: 6, borderRadius: 3 },
});
