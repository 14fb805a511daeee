import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';

import { CRT_PALETTE } from './crtPalette';

/** All text of the game: one face, and one size, since everything has its place on the tube. */
export function CrtText({ style, ...text }: TextProps) {
  return <Text allowFontScaling={false} selectable={false} {...text} style={[styles.text, style]} />;
}

export const glow = (color: string, radius: number): TextStyle => ({
  textShadowColor: color,
  textShadowOffset: { width: 0, height: 0 },
  textShadowRadius: radius,
});

const styles = StyleSheet.create({
  text: { fontFamily: 'monospace', fontWeight: '700', color: CRT_PALETTE.green },
});
