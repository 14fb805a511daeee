import type { ReactNode } from 'react';
import { StyleSheet, type Text, View } from 'react-native';

import { FittedText } from '../FittedText';
import { LINE_MAX_FONT_SCALE } from '../largeFont';
import { SECTION_HEADING } from '../sectionHeading';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { useIsSideways } from '../useFormFactor';
import { PAGE_COLUMN, PAGE_SIDE_PADDING } from './pageMeasures';
import { useScreenHeading } from './useScreenHeading';

export interface ListHeaderProps {
  title: string;
  /** Stands before the title. Without it the list is only a part of a screen. */
  back?: ReactNode;
  /** Stand at the end of the title's line. */
  actions?: ReactNode;
  /** The tabs that choose the list. */
  children?: ReactNode;
  /** Room for what floats over its top. */
  topPad?: number;
}

/** Stands still above a list that scrolls. */
export function ListHeader({ title, back, actions, children, topPad = 0 }: ListHeaderProps) {
  const styles = useThemedStyles(createStyles);
  const heading = useScreenHeading<Text>(back ? title : '');
  const isSideways = useIsSideways();
  return (
    <View style={[styles.header, { paddingTop: topPad }]}>
      <View style={[styles.column, isSideways && styles.sideways]}>
        <View style={[styles.titleRow, isSideways && styles.half]}>
          {back}
          <FittedText
            ref={heading}
            {...(back ? { accessibilityRole: 'header' } : SECTION_HEADING)}
            maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
            style={styles.title}
          >
            {title}
          </FittedText>
          {actions}
        </View>
        {children && <View style={isSideways && styles.half}>{children}</View>}
      </View>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: { borderBottomWidth: 1, borderColor: colors.border },
    column: {
      ...PAGE_COLUMN,
      gap: 8,
      paddingHorizontal: PAGE_SIDE_PADDING,
      paddingBottom: 12,
    },
    sideways: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    titleRow: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
    half: { flex: 1 },
    title: { flex: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
  });
