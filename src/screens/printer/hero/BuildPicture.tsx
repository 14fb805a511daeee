/*
 * Shows the picture of the print with its notes and zooms both while the card expands. The
 * measured box, the card's size and the picture's aspect give a target scale and shift, and the
 * expand progress moves between rest and that target.
 */
import { memo, useState } from 'react';
import { type ImageSourcePropType, StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

import { whenSeen } from '../../../ui/whenSeen';
import { heroZoom } from './heroZoom';
import { PictureNotes } from './PictureNotes';
import { PrintRevealViewport } from './PrintRevealViewport';
import type { HeroPicture } from './useHeroPicture';

interface BuildPictureProps {
  picture: HeroPicture;
  standIn: ImageSourcePropType | null;
  isOffline: boolean;
  age: string | null;
  /** Where it stands in the card. */
  top: number;
  cardWidth: number;
  cardHeight: number;
  expandProgress: SharedValue<number>;
  /**
   * Null makes the picture ignore presses.
   */
  onToggle: (() => void) | null;
}

/** The picture, which moves into the middle of the card and grows while the card expands. */
export const BuildPicture = memo(function BuildPicture({
  picture,
  standIn,
  isOffline,
  age,
  top,
  cardWidth,
  cardHeight,
  expandProgress,
  onToggle,
}: BuildPictureProps) {
  // Zero until the first layout, just as the aspect is 1 until the viewport reports one; the zoom
  // is worked out anew after each.
  const [box, setBox] = useState({ width: 0, height: 0 });
  const [aspect, setAspect] = useState(1);
  // top comes after the spread, so it replaces any y that the layout brings along.
  const { scale, shiftY } = heroZoom({ ...box, y: top }, { width: cardWidth, height: cardHeight }, aspect);
  const zoom = useAnimatedStyle(() => {
    const progress = expandProgress.get();
    // At a progress of 0.5, a scale of 2 and a shiftY of 40 give a shift of 20 and a scale of 1.5.
    // The shift stands before the scale so that it is not scaled itself.
    return { transform: [{ translateY: progress * shiftY }, { scale: 1 + progress * (scale - 1) }] };
  }, [expandProgress, scale, shiftY]);

  // A transform does not change the layout, so the zoom does not alter the box it is calculated
  // from.
  return (
    <Animated.View onLayout={whenSeen(setBox)} style={[styles.box, zoom]}>
      <PrintRevealViewport
        picture={picture}
        standIn={standIn}
        isOffline={isOffline}
        onAspect={setAspect}
        onPress={onToggle ?? undefined}
      />
      <PictureNotes figuresAge={age} takenAt={picture.takenAt} />
    </Animated.View>
  );
});

const styles = StyleSheet.create({ box: { flexGrow: 1 } });
