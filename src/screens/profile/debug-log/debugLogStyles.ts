import { StyleSheet } from 'react-native';

import { isFontLarge } from '../../../ui/largeFont';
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
    cells: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6 },
    block: { paddingVertical: 4, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
    // in a large font it has a line of its own
    first: { flexGrow: 1, flexShrink: 1, flexBasis: isFontLarge() ? '100%' : 0 },
    count: { minWidth: 46, textAlign: 'right' },
    interval: { minWidth: 60, textAlign: 'right' },
    last: { minWidth: 64, textAlign: 'right' },
  });
