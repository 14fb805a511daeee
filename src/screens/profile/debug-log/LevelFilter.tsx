/*
 * Draws one checkbox pill per log level. It keeps no choice of its own: the parent passes the
 * active set and changes it when a pill reports its level.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import type { DebugLogLevel } from '../../../telemetry/appLog';
import { withAlpha } from '../../../ui/theme/colors';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { levelColor } from './LogRow';

/**
 * The order here is the order on screen. "as const" keeps the literal types, so that each level
 * fits DebugLogLevel and each label stays a known translation key.
 */
const PILLS = [
  { level: 'error', label: 'debugLog.filterError' },
  { level: 'warn', label: 'debugLog.filterWarn' },
  { level: 'log', label: 'debugLog.filterLog' },
] as const;

interface Props {
  /**
   * Levels are independent of each other; the set may be empty, and then no entry passes the
   * filter.
   */
  active: ReadonlySet<DebugLogLevel>;
  onToggle: (level: DebugLogLevel) => void;
}

export function LevelFilter({ active, onToggle }: Props) {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { accent, s4 } = colors;
  return (
    <View style={styles.pills}>
      {PILLS.map(({ level, label }) => {
        const isActive = active.has(level);
        // Both looks set a border colour, so a pill keeps its size when toggled. The active fill
        // is the accent at 0x20 / 0xff, that is 32 / 255 or about 13 percent opacity.
        const look = isActive
          ? { borderColor: accent, backgroundColor: withAlpha(accent, 0x20 / 0xff) }
          : { borderColor: s4, backgroundColor: s4 };
        return (
          <Touchable
            key={level}
            accessibilityRole="checkbox"
            accessibilityLabel={t(label)}
            aria-checked={isActive}
            onPress={() => onToggle(level)}
            style={[styles.pill, look]}
            testID={`debug-log-filter-${level}`}
          >
            <Text style={[styles.label, { color: levelColor(level, colors) }]}>{t(label)}</Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 8 },
  pill: {
    minWidth: 64,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 22,
    borderWidth: 1,
  },
  label: { fontFamily: fontFamily.bold, fontSize: 12 },
});
