import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';

import { isFontLarge, LINE_MAX_FONT_SCALE } from '../../ui/largeFont';

interface TitleRowProps {
  title: ReactNode;
  titleStyle: TextStyle;
  /** Stands beside the title. */
  children?: ReactNode;
}

/** The head of a page in the tray. In a large font, a title that finds no room beside the rest has the line for itself. */
export function TitleRow({ title, titleStyle, children }: TitleRowProps) {
  return (
    <View style={[styles.row, isFontLarge() && styles.wrapping]}>
      <Text
        role="heading"
        maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
        style={[styles.title, titleStyle, isFontLarge() && styles.wholeTitle]}
      >
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginBottom: 12 },
  wrapping: { flexWrap: 'wrap' },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 0, fontSize: 24, lineHeight: 29 },
  wholeTitle: { flexBasis: 'auto' },
});
