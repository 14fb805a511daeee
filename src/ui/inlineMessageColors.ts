import type { ThemeColors } from './theme/colors';

export type InlineMessageType = 'error' | 'subtle' | 'notification';

interface InlineMessageColors {
  border: string;
  surface: string;
  foreground: string;
  button: string;
  buttonLabel: string;
  track: string;
  trackBorder: string;
}

const TENTH = '1A';
const HALF = '80';

export function inlineMessageColors(type: InlineMessageType, colors: ThemeColors): InlineMessageColors {
  switch (type) {
    case 'error':
      return {
        border: colors.dangerText,
        surface: `${colors.dangerText}${TENTH}`,
        foreground: colors.dangerText,
        button: colors.dangerText,
        buttonLabel: colors.s1,
        track: colors.inlineDangerTrack,
        trackBorder: `${colors.dangerText}${HALF}`,
      };
    case 'subtle':
      return {
        border: colors.border,
        surface: colors.card,
        foreground: colors.text,
        button: colors.text,
        buttonLabel: colors.s1,
        track: colors.inlineDangerTrack,
        trackBorder: `${colors.text}${HALF}`,
      };
    default:
      return {
        border: colors.warningText,
        surface: `${colors.warningText}${TENTH}`,
        foreground: colors.inlineNotifAccent,
        button: colors.inlineNotifAccent,
        buttonLabel: colors.s1,
        track: colors.inlineNotifTrack,
        trackBorder: `${colors.inlineNotifAccent}${HALF}`,
      };
  }
}
