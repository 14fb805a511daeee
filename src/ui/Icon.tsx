/*
 * Maps names to characters of an icon font and draws one of them as text. Callers pass a value of
 * `Icon`, not its key, and `VelmarinIcon` renders that character in the font. The characters lie
 * in Unicode's private use area, so they mean nothing without this font.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

import { useThemeColors } from './theme/themeStore';

/** The glyphs of the icon font. */
export const Icon = {
  ArrowRight: '\ue001',
  Camera: '\ue002',
  CheckmarkCircle: '\ue003',
  ChevronDown: '\ue004',
  ChevronRight: '\ue005',
  Close: '\ue006',
  CloudOffline: '\ue007',
  Delete: '\ue008',
  Download: '\ue009',
  Duplicate: '\ue00a',
  Hamburger: '\ue00b',
  Info: '\ue00c',
  Levels: '\ue00d',
  MoveToBottom: '\ue00e',
  MoveToTop: '\ue00f',
  Notification: '\ue010',
  Pause: '\ue011',
  Printers: '\ue012',
  Prints: '\ue013',
  Profile: '\ue014',
  Queue: '\ue015',
  SeeAll: '\ue016',
  Settings: '\ue017',
  Stop: '\ue018',
  Timelapse: '\ue019',
  Warning: '\ue01a',
  ArrowLeft: '\ue01b',
  CheckmarkDouble: '\ue01c',
  NotificationSettings: '\ue01d',
  Search: '\ue01e',
  Checkmark: '\ue01f',
  Pencil: '\ue020',
  Plus: '\ue021',
  Orders: '\ue022',
  LiveSupport: '\ue023',
  Materials: '\ue024',
  PrintHistory: '\ue025',
  Timelapses: '\ue026',
  Printer: '\ue027',
  Filter: '\ue028',
  Alarm: '\ue029',
  Drops: '\ue02a',
  Cube3d: '\ue02b',
  ClockNine: '\ue02c',
  Layers: '\ue02d',
  InfoSmall: '\ue02e',
  MobilePhone: '\ue02f',
  Sun: '\ue030',
  Moon: '\ue031',
  InfoCircle: '\ue032',
  Star: '\ue033',
  MinusCircle: '\ue034',
  MiniscreenArrow: '\ue035',
  FullscreenArrow: '\ue036',
  ExclamationOctagon: '\ue037',
  CheckCircle: '\ue038',
} as const;

/**
 * `as const` keeps each character as its own type, so this is a union of the listed glyphs and
 * other strings do not compile.
 */
export type IconGlyph = (typeof Icon)[keyof typeof Icon];

interface VelmarinIconProps {
  /** A glyph of `Icon`. */
  name: IconGlyph;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
}

/** A picture to the eye only: the control around it carries the label. */
export function VelmarinIcon({ name, size = 24, color, style }: VelmarinIconProps) {
  const colors = useThemeColors();
  // Font scaling is off and the line is as high as the glyph, so the icon keeps the size its
  // layout counts on when the user enlarges text. `style` comes last and can override size and
  // colour.
  return (
    <Text
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={[styles.glyph, { fontSize: size, lineHeight: size, color: color ?? colors.icon }, style]}
    >
      {name}
    </Text>
  );
}

/**
 * Android adds room above and below text by default, which would push the glyph off centre;
 * `includeFontPadding` removes it there.
 */
const styles = StyleSheet.create({
  glyph: { fontFamily: 'velmarin-icons', fontWeight: 'normal', includeFontPadding: false },
});
