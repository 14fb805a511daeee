/*
 * Shows the game in a modal over the whole window and picks the title, the run or the end by
 * game.phase. The state and its actions come from useGame; the screens only display it and report
 * taps back. The same start action serves the first run and every retry. While mounted, it also
 * registers as a cover over the other screens.
 */
import { useEffect } from 'react';
import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { coverScreens } from '../../ui/popup/screenCovers';
import { useLatest } from '../../ui/useLatest';
import { CRTFrame } from './CRTFrame';
import { CRT_PALETTE } from './crtPalette';
import { CrtText } from './CrtText';
import { GameOverScreen } from './GameOverScreen';
import { GameScreen } from './GameScreen';
import { TitleScreen } from './TitleScreen';
import { useGame } from './useGame';

/**
 * Widens the 32 by 32 button to a touch area of 56 by 56.
 */
const CLOSE_HIT_SLOP = { top: 12, right: 12, bottom: 12, left: 12 };

/** A small game for whoever finds it. It keeps nothing and tells nobody. */
export function EasterEgg({ onClose }: { onClose?: () => void }) {
  const { top, bottom } = useSafeAreaInsets();
  // The height of the window is more than the padded frame has, so the scanlines reach its bottom
  // in any case.
  const { height } = useWindowDimensions();
  const { game, start, tap, isPerfect } = useGame();
  const close = useLatest(onClose);
  // What coverScreens returns becomes the cleanup of the effect, so the cover ends with the
  // unmount. The callback reads close.current only when it runs, and does nothing without an
  // onClose.
  useEffect(() => coverScreens('window', () => close.current?.()), [close]);
  return (
    <Modal animationType="fade" statusBarTranslucent onRequestClose={onClose}>
      <View style={[styles.room, { paddingTop: top + 4, paddingBottom: bottom + 4 }]}>
        <CRTFrame height={height}>
          {game.phase === 'title' && <TitleScreen onStart={start} />}
          {game.phase === 'playing' && <GameScreen game={game} onTapDefect={tap} perfectVisible={isPerfect} />}
          {game.phase === 'gameover' && <GameOverScreen {...game} onRetry={start} />}
          {onClose && <CloseButton onPress={onClose} />}
        </CRTFrame>
      </View>
    </Modal>
  );
}

/**
 * Comes after the page in the tree, so it lies above the title and end screens, which are
 * pressable all over, and takes the taps in its corner.
 */
function CloseButton({ onPress }: { onPress: () => void }) {
  return (
    <Pressable role="button" aria-label="CLOSE" hitSlop={CLOSE_HIT_SLOP} onPress={onPress} style={styles.close}>
      <CrtText style={styles.closeMark}>X</CrtText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1, paddingHorizontal: 6, backgroundColor: CRT_PALETTE.bg },
  close: {
    position: 'absolute',
    top: 8,
    right: 8,
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  closeMark: { fontSize: 16, fontWeight: '900', color: CRT_PALETTE.greenDim },
});
