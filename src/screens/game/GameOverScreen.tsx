/*
 * Shows the results of a run and starts the next one on a tap anywhere on the page. For the first
 * second the page is disabled and its prompt hidden, so that taps still meant for defects don't
 * skip the results. It shares its layout with the title screen through crtPage.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { Blink } from './Blink';
import { CRT_PALETTE } from './crtPalette';
import { CrtText, glow } from './CrtText';
import type { GameState } from './gameRules';
import { crtPage } from './TitleScreen';

/** The last taps of a run come after its end. */
const REST_MS = 1000;

interface GameOverScreenProps extends Pick<GameState, 'score' | 'layer' | 'maxCombo' | 'highScore'> {
  onRetry: () => void;
}

/**
 * The record line needs a score above 0, so an empty first run sets none. A score equal to
 * highScore counts as a record: 500 against 500 shows the line, 400 against 500 does not.
 */
export function GameOverScreen({ score, layer, maxCombo, highScore, onRetry }: GameOverScreenProps) {
  // Starts as true on each mount, so every end of a run has its own rest.
  const [isResting, setResting] = useState(true);
  useEffect(() => {
    const end = setTimeout(() => setResting(false), REST_MS);
    // Without this the timer would outlive a screen that is closed during the rest.
    return () => clearTimeout(end);
  }, []);
  return (
    <Pressable role="button" disabled={isResting} onPress={onRetry} style={crtPage.page}>
      <CrtText style={[crtPage.title, styles.title]}>{'GAME\nOVER'}</CrtText>
      <View style={[crtPage.rule, styles.rule]} />
      <StatRow label="SCORE" value={score.toLocaleString('en-US')} />
      <StatRow label="LAYER" value={String(layer)} />
      <StatRow label="MAX COMBO" value={`x${maxCombo}`} />
      <View style={styles.separator} />
      <StatRow label="HIGH SCORE" value={highScore.toLocaleString('en-US')} color={CRT_PALETTE.amber} />
      {score > 0 && score >= highScore && <CrtText style={styles.record}>NEW RECORD!</CrtText>}
      <View style={styles.gap} />
      <Blink style={[crtPage.prompt, isResting && styles.later]}>[ TAP TO RETRY ]</Blink>
    </Pressable>
  );
}

/**
 * A given color tints both texts and comes last in the style, so it also wins over the dim label.
 * Without one the entry is undefined, which React Native skips.
 */
function StatRow({ label, value, color }: { label: string; value: string; color?: string }) {
  return (
    <View style={styles.stat}>
      <CrtText style={[styles.statText, styles.statLabel, color && { color }]}>{label}</CrtText>
      <CrtText style={[styles.statText, color && { color }]}>{value}</CrtText>
    </View>
  );
}

/**
 * The style named later hides the prompt but keeps its place, so nothing shifts when it appears.
 * It sits on the text inside Blink, whose own opacity multiplies with it, so the prompt stays at 0
 * however the blink stands.
 */
const styles = StyleSheet.create({
  title: { color: CRT_PALETTE.red, ...glow(CRT_PALETTE.red, 12) },
  rule: { marginVertical: 16, backgroundColor: CRT_PALETTE.redDim },
  stat: { flexDirection: 'row', justifyContent: 'space-between', width: 220, marginVertical: 4 },
  statText: { fontSize: 13, letterSpacing: 1 },
  statLabel: { color: CRT_PALETTE.greenDim },
  separator: { width: 220, height: 1, marginVertical: 8, backgroundColor: CRT_PALETTE.greenDark },
  record: {
    marginTop: 4,
    fontSize: 12,
    fontWeight: '900',
    letterSpacing: 2,
    color: CRT_PALETTE.amber,
    ...glow(CRT_PALETTE.amber, 6),
  },
  gap: { height: 28 },
  later: { opacity: 0 },
});
