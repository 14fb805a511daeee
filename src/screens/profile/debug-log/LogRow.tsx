/*
 * Renders one log entry as a line with time, level and tag above its message, and supplies the
 * level colours that the filter pills share.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';

import type { DebugLogEntry, DebugLogLevel } from '../../../telemetry/appLog';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { createDebugLogStyles } from './debugLogStyles';

/**
 * A new level needs a colour in this record, or the lookup no longer type-checks.
 */
export function levelColor(level: DebugLogLevel, { danger, warningText, textSecondary }: ThemeColors): string {
  return { error: danger, warn: warningText, log: textSecondary }[level];
}

/**
 * Uses the device's time zone and leaves out the date. Padding keeps the columns even: 9:05:07 and
 * 42 ms become "09:05:07.042".
 */
function timeOfDay(ts: number): string {
  const time = new Date(ts);
  const parts = [time.getHours(), time.getMinutes(), time.getSeconds()].map((part) => String(part).padStart(2, '0'));
  return `${parts.join(':')}.${String(time.getMilliseconds()).padStart(3, '0')}`;
}

/**
 * With memo, a row whose entry object is unchanged is skipped when the list renders again.
 */
export const LogRow = memo(function LogRow({ entry: { ts, level, tag, message } }: { entry: DebugLogEntry }) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createDebugLogStyles);
  const color = levelColor(level, colors);
  return (
    <View style={styles.block}>
      <Text style={[styles.data, styles.muted]}>
        {`${timeOfDay(ts)}  `}
        <Text style={{ color }}>{level.toUpperCase()}</Text>
        <Text style={styles.secondary}>{`  ${tag}`}</Text>
      </Text>
      <Text style={[styles.data, { color, fontSize: 12 }]}>{message}</Text>
    </View>
  );
});
