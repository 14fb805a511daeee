import { StyleSheet } from 'react-native';

export const fontFamily = {
  thin: 'Supreme-Thin',
  extralight: 'Supreme-Extralight',
  light: 'Supreme-Light',
  regular: 'Supreme-Regular',
  medium: 'Supreme-Medium',
  bold: 'Supreme-Bold',
  extrabold: 'Supreme-Extrabold',
  /** For the large letters and figures of a printer's display. */
  display: 'RuveroreDoda-Ra48-RadoVevu',
  vanguard: 'Pixter-Architekt',
  vanguardBold: 'Pixter-ArchitektBold',
} as const;

export const cornerRadius = { xs: 6, s: 4, m: 8, inner: 12, l: 16, xl: 24, pill: 999 } as const;

export const spacing = { cardPadding: 8, headerPaddingLeft: 12, headerPaddingY: 8 } as const;

/** Text styles without a colour: callers copy an entry and add their own. */
export const sharedStyles = StyleSheet.create({
  bodyText: { fontSize: 14, letterSpacing: 0.21, fontFamily: fontFamily.medium },
  capsLabel: { fontSize: 14, fontFamily: fontFamily.bold, letterSpacing: 0.56, textTransform: 'uppercase' },
});
