/*
 * Stacks up to two notes at the bottom of the picture: when the photo was taken and, below it, how
 * old the figures are. Each is left out when its value is null. Both are drawn by Note, so they
 * differ in icon, text and testID alone.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../../i18n/useTranslation';
import { useAge } from '../../../platform/clock';
import { formatTimeAgo } from '../../../printer/printerTexts';
import { Icon, type IconGlyph, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';

interface PictureNotesProps {
  /** How old the figures are, when they may no longer be true. */
  figuresAge: string | null;
  /** When the camera took the picture; null for a drawn one. */
  takenAt: Date | null;
}

/** Tells the age of what is shown, over the lower edge of the picture, where it moves nothing. */
export function PictureNotes({ figuresAge, takenAt }: PictureNotesProps) {
  // Takes no touches, so the picture beneath can still be pressed. The layer is fixed to the
  // bottom and has no top, so it grows upwards with its notes.
  return (
    <View pointerEvents="none" style={layer.layer}>
      {takenAt && <PhotoAge takenAt={takenAt} />}
      {figuresAge !== null && <FiguresAge age={figuresAge} />}
    </View>
  );
}

/**
 * The age comes as finished text, unlike that of a photo, which is worked out here from a date.
 */
export function FiguresAge({ age }: { age: string }) {
  const { t } = useTranslation();
  return <Note icon={Icon.ClockNine} text={t('printerView.lastUpdated', { timeAgo: age })} testID="hero-age" />;
}

/**
 * Kept apart from PictureNotes because useAge needs a date and a hook may not be called
 * conditionally; this way it runs only when there is a photo.
 */
function PhotoAge({ takenAt }: { takenAt: Date }) {
  const { t } = useTranslation();
  const text = t('printerView.photoTaken', { timeAgo: formatTimeAgo(useAge(takenAt), t) });
  return <Note icon={Icon.Camera} text={text} testID="hero-photo-age" />;
}

/**
 * The text has no line limit: a long one wraps, centred, within the width of the layer.
 */
function Note({ icon, text, testID }: { icon: IconGlyph; text: string; testID: string }) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.note} testID={testID}>
      <VelmarinIcon name={icon} size={14} color={textSecondary} />
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

/**
 * Holds no colour, so it needs no theme and is created once, unlike the styles below.
 */
const layer = StyleSheet.create({
  layer: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center', gap: 4 },
});

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    note: {
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingHorizontal: 8,
      paddingVertical: 4,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.cardAlt,
    },
    text: {
      flexShrink: 1,
      fontFamily: fontFamily.medium,
      fontSize: 12,
      textAlign: 'center',
      color: colors.textSecondary,
    },
  });
