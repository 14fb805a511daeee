import { memo, useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { CachedImage } from '../media/CachedImage';
import { type ThemeColors, withAlpha } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';
import { initials, nameColor } from './nameBadge';
import { TavoCieloIcon } from './TavoCieloIcon';

const DESIGN_SIZE = 56;
const RING_SIZE = 50.4;
const RING_WIDTH = 2.8;
const TRACK_OPACITY = 0.25;
const INNER_SIZE = 40;

interface PrinterAvatarProps {
  /** The printer's state; the ring shows progress only while it is "printing". */
  state: string;
  thumbnailUri?: string | null;
  progressPct?: number | null;
  name?: string;
  size?: number;
  /** In place of the theme's outer border. */
  outlineColor?: string | null;
}

/**
 * Stands for one printer wherever its name is written beside it, which is what a screen reader says.
 * Long lists are full of it, so it draws again only for a change of its own.
 */
export const PrinterAvatar = memo(function PrinterAvatar({
  state,
  thumbnailUri,
  progressPct,
  name,
  size = DESIGN_SIZE,
  outlineColor,
}: PrinterAvatarProps) {
  const colors = useThemeColors();
  const scale = size / DESIGN_SIZE;
  const styles = useThemedStyles(stylesAt(scale));
  const badge = useMemo(
    () => (thumbnailUri || !name ? null : { text: initials(name), color: nameColor(name, colors.scheme) }),
    [thumbnailUri, name, colors.scheme],
  );

  const showsProgress = state === 'printing' && progressPct != null;

  return (
    <View aria-hidden style={[styles.tile, outlineColor != null && { borderColor: outlineColor }]}>
      <View style={[styles.ring, !showsProgress && styles.track]}>
        {showsProgress && <ProgressRing percent={progressPct} colors={colors} />}
        <View style={[styles.inner, badge && { backgroundColor: badge.color }]}>
          {thumbnailUri ? (
            <CachedImage source={thumbnailUri} contentFit="cover" style={styles.thumbnail} />
          ) : badge ? (
            <Text allowFontScaling={false} numberOfLines={1} style={styles.initials}>
              {badge.text}
            </Text>
          ) : (
            <TavoCieloIcon size={0.9 * INNER_SIZE * scale} color={colors.s11} />
          )}
        </View>
      </View>
    </View>
  );
});

const MIDDLE = RING_SIZE / 2;
const ARC_RADIUS = (RING_SIZE - RING_WIDTH) / 2;
const CIRCUMFERENCE = 2 * Math.PI * ARC_RADIUS;

/** Draws the track too: the arc must lie on it exactly, and a browser rounds the place of each drawing by itself. */
function ProgressRing({ percent, colors }: { percent: number; colors: ThemeColors }) {
  const share = Math.min(Math.max(percent, 0), 100) / 100;
  const circle = { cx: MIDDLE, cy: MIDDLE, r: ARC_RADIUS, fill: 'none', strokeWidth: RING_WIDTH };
  return (
    <Svg width="100%" height="100%" viewBox={`0 0 ${RING_SIZE} ${RING_SIZE}`} style={[styles.progress]}>
      <Circle {...circle} stroke={withAlpha(colors.text, TRACK_OPACITY)} />
      <Circle
        {...circle}
        stroke={colors.accent}
        strokeLinecap="round"
        strokeDasharray={[share * CIRCUMFERENCE, CIRCUMFERENCE]}
        transform={`rotate(-90 ${MIDDLE} ${MIDDLE})`}
      />
    </Svg>
  );
}

const styles = StyleSheet.create({ progress: { ...StyleSheet.absoluteFill, overflow: 'visible' } });

type CreateStyles = (colors: ThemeColors) => ReturnType<typeof createStyles>;
const createStylesByScale = new Map<number, CreateStyles>();

/** Always the same function for a scale, so the rows of a list share their styles. */
function stylesAt(scale: number): CreateStyles {
  let create = createStylesByScale.get(scale);
  if (!create) {
    create = (colors) => createStyles(colors, scale);
    createStylesByScale.set(scale, create);
  }
  return create;
}

function createStyles(colors: ThemeColors, scale: number) {
  const circle = (diameter: number) => ({
    width: diameter * scale,
    height: diameter * scale,
    borderRadius: (diameter * scale) / 2,
  });
  return StyleSheet.create({
    tile: {
      ...circle(DESIGN_SIZE),
      borderWidth: 1.4 * scale,
      padding: 1.4 * scale,
      borderColor: colors.s3,
      backgroundColor: colors.backgroundElevated,
    },
    ring: { ...circle(RING_SIZE), alignItems: 'center', justifyContent: 'center' },
    track: { borderWidth: RING_WIDTH * scale, borderColor: withAlpha(colors.text, TRACK_OPACITY) },
    inner: {
      ...circle(INNER_SIZE),
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderWidth: 0.875 * scale,
      borderColor: colors.s5,
      backgroundColor: colors.s3,
    },
    thumbnail: { width: INNER_SIZE * scale, height: INNER_SIZE * scale },
    initials: {
      fontSize: 14 * scale,
      color: withAlpha(colors.text, 0.75),
      fontFamily: fontFamily.display,
      includeFontPadding: false,
    },
  });
}
