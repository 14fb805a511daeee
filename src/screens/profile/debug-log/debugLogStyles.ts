import { StyleSheet } from 'react-native';

import type { ThemeColors } from '../../../ui/theme/colors';
import { fontFamily } from '../../../ui/theme/tokens';

/** What the tables and the log share: data is monospace, titles are not. */
export const createDebugLogStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    data: { color: colors.text, fontFamily: 'monospace', fontSize: 11, lineHeight: 16 },
    muted: { color: colors.textMuted },
    secondary: { color: colors.textSecondary },
    note: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 20 },
    heading: { color: colors.textMuted, fontFamily: fontFamily.bold, fontSize: 11, textTransform: 'uppercase' },
    row: {
      flexDirection: 'row',
      gap: 6,
      paddingVertical: 4,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    block: { paddingVertical: 4, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
    first: { flex: 1 },
    count: { width: 46, textAlign: 'right' },
    interval: { width: 60, textAlign: 'right' },
    last: { width: 64, textAlign: 'right' },
  });
