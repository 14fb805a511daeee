/*
 * Shows a run in progress: score and lives on top, the grid in the middle and the cure bar below.
 * Everything derives from the game state passed in; taps go from the grid straight to onTapDefect.
 * The elapsed time becomes a share of the layer's cure time, which drives the sweep over the grid
 * and the bar alike. The parts that don't depend on the time are memoized, as the screen renders
 * again whenever the time moves on.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { CRT_PALETTE, cureColor } from './crtPalette';
import { CrtText, glow } from './CrtText';
import { cureTimeMs, type GameState, GRID_COLS, GRID_ROWS, START_LIVES } from './gameRules';
import { Grid, GRID_BORDER } from './Grid';
import { useGlide } from './useGlide';

interface Size {
  width: number;
  height: number;
}

/** About what stands around the grid, until its room is measured. */
const FRAME_WIDTH = 20;
/**
 * Only the first render relies on these two; a poor guess shows as a change of cell size once
 * onLayout has reported.
 */
const FRAME_HEIGHT = 100;

/**
 * onTapDefect should keep its identity between renders, or the memo of the grid and its cells has
 * no effect.
 */
interface GameScreenProps {
  game: GameState;
  onTapDefect: (id: number) => void;
  perfectVisible: boolean;
}

export function GameScreen({ game, onTapDefect, perfectVisible }: GameScreenProps) {
  const { score, layer, lives, combo, defects, elapsed } = game;
  const window = useWindowDimensions();
  // Null until the first layout; afterwards each layout change, such as a turned phone, replaces
  // it and resizes the cells.
  const [room, setRoom] = useState<Size | null>(null);
  const cellSize = cellSizeFor(room ?? { width: window.width - FRAME_WIDTH, height: window.height - FRAME_HEIGHT });
  // The cap keeps the sweep on the grid and the bar in its track if the time runs past the cure
  // time. With a cure time of 5000 ms, 1250 ms give 0.25.
  const share = Math.min(1, elapsed / cureTimeMs(layer));
  // One shared value feeds the sweep and the bar, so the two can't drift apart. The color, in
  // contrast, is computed from the share and changes only with a render.
  const progress = useGlide(share);
  const color = cureColor(share);
  return (
    <View style={styles.screen}>
      <HUD score={score} layer={layer} lives={lives} combo={combo} />
      <View onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)} style={styles.gridArea}>
        <View>
          <Grid defects={defects} onTapDefect={onTapDefect} cellSize={cellSize} />
          <UVSweep progress={progress} color={color} gridHeight={cellSize * GRID_ROWS} />
        </View>
        <PerfectOverlay visible={perfectVisible} />
      </View>
      <CureBar progress={progress} color={color} />
    </View>
  );
}

/** The largest cells with which the whole grid is in sight. */
function cellSizeFor({ width, height }: Size): number {
  // The border takes its width on both sides. A length of 304 with 10 cells gives floor((304 - 4)
  // / 10) = 30; rounding down keeps the last cell inside.
  const inside = (length: number, cells: number) => Math.floor((length - 2 * GRID_BORDER) / cells);
  // The tighter direction decides, so the cells stay square and fit both ways. A room smaller than
  // the border would give a negative size, hence the 0.
  return Math.max(0, Math.min(inside(width, GRID_COLS), inside(height, GRID_ROWS)));
}

/**
 * Its props are plain numbers, so the memo holds until one of them really changes.
 */
const HUD = memo(function HUD({ score, layer, lives, combo }: Pick<GameState, 'score' | 'layer' | 'lives' | 'combo'>) {
  // The lives must stay between 0 and START_LIVES, because repeat throws on a negative count. One
  // life of three gives ♥♡♡.
  const hearts = '♥'.repeat(lives) + '♡'.repeat(START_LIVES - lives);
  return (
    <View style={styles.hud}>
      <View style={styles.line}>
        <CrtText style={styles.dim}>
          LYR <CrtText style={styles.lit}>{String(layer).padStart(2, '0')}</CrtText>
        </CrtText>
        <CrtText style={styles.dim}>
          SCORE <CrtText style={styles.lit}>{score.toLocaleString('en-US')}</CrtText>
        </CrtText>
      </View>
      <View style={styles.line}>
        <CrtText style={[styles.dim, lives <= 1 && styles.lastLife]}>{hearts}</CrtText>
        {combo > 0 && (
          <CrtText style={[styles.dim, styles.combo]}>
            COMBO <CrtText style={styles.lit}>x{combo}</CrtText>
          </CrtText>
        )}
      </View>
    </View>
  );
});

interface CureProps {
  progress: SharedValue<number>;
  color: string;
}

/** The light that cures the layer, on its way down. */
function UVSweep({ progress, color, gridHeight }: CureProps & { gridHeight: number }) {
  // Moves from the top of the grid at 0 to its lower end at 1: halfway down a grid of 360 the
  // shift is 180. gridHeight is a dependency so that the style follows a new cell size.
  const place = useAnimatedStyle(() => ({ transform: [{ translateY: progress.get() * gridHeight }] }), [gridHeight]);
  return (
    <Animated.View
      pointerEvents="none"
      style={[styles.sweep, { backgroundColor: color, boxShadow: `0 0 8px ${color}` }, place]}
    />
  );
}

function CureBar({ progress, color }: CureProps) {
  // The width is relative to the track, so 0.25 fills a quarter of it whatever the window's width.
  const length = useAnimatedStyle(() => ({ width: `${progress.get() * 100}%` }));
  return (
    <View style={styles.cure}>
      <CrtText style={styles.cureLabel}>UV CURE</CrtText>
      <View style={styles.cureTrack}>
        <Animated.View style={[styles.cureFill, { backgroundColor: color }, length]} />
      </View>
    </View>
  );
}

/**
 * Stays mounted and is merely transparent between two pops. It lies over the whole grid area, so
 * it must let touches through to the defects.
 */
const PerfectOverlay = memo(function PerfectOverlay({ visible }: { visible: boolean }) {
  const opacity = useSharedValue(0);
  const scale = useSharedValue(0.5);
  useEffect(() => {
    // Nothing is done when visible turns false, as the pop fades out by itself after 100 + 400 +
    // 300 = 800 ms. For another pop, visible has to go back to false in between.
    if (!visible) return;
    opacity.set(withSequence(withTiming(1, { duration: 100 }), withDelay(400, withTiming(0, { duration: 300 }))));
    // The back easing shoots past 1.15 and returns to it, before the second step settles the text
    // at its normal size.
    const swell = withTiming(1.15, { duration: 200, easing: Easing.out(Easing.back(3)) });
    scale.set(withSequence(swell, withTiming(1, { duration: 100 })));
  }, [opacity, scale, visible]);
  const popStyle = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View aria-hidden={!visible} pointerEvents="none" style={[styles.perfect, popStyle]}>
      <CrtText style={styles.perfectText}>PERFECT!</CrtText>
    </Animated.View>
  );
});

/**
 * The right padding of 48 in hud clears the close button, which takes up 8 + 32 = 40 from the
 * edge. The view around the grid shrinks to it because gridArea centers its children, so the sweep
 * spans just the grid.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  // the close mark stands at the end of the first lines
  hud: { gap: 2, paddingTop: 8, paddingLeft: 10, paddingRight: 48, paddingBottom: 6 },
  line: { flexDirection: 'row', justifyContent: 'space-between' },
  dim: { fontSize: 13, letterSpacing: 0.5, color: CRT_PALETTE.greenDim },
  lit: { color: CRT_PALETTE.green },
  lastLife: { color: CRT_PALETTE.red },
  combo: { color: CRT_PALETTE.amber },
  gridArea: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  sweep: { position: 'absolute', top: 0, left: 0, right: 0, height: 2 },
  cure: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 10, paddingTop: 6, paddingBottom: 10 },
  cureLabel: { width: 52, fontSize: 10, letterSpacing: 1, color: CRT_PALETTE.greenDim },
  cureTrack: { flex: 1, height: 6, overflow: 'hidden', borderRadius: 3, backgroundColor: CRT_PALETTE.greenDark },
  cureFill: { height: 6, borderRadius: 3 },
  perfect: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  perfectText: {
    fontSize: 28,
    fontWeight: '900',
    letterSpacing: 4,
    color: CRT_PALETTE.amber,
    ...glow(CRT_PALETTE.amber, 12),
  },
});
