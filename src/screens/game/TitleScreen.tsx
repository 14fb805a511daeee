/*
 * Shows the name of the game, its rules and a legend of the defects, and starts a run on a tap
 * anywhere on the page. It has no state of its own; only the height of the window changes its
 * look. It also holds the page styles that the end screen shares.
 */
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';

import { Blink } from './Blink';
import { CRT_PALETTE } from './crtPalette';
import { CrtText, glow } from './CrtText';
import { DEFECT_KINDS, DEFECT_LOOKS } from './gameRules';

/** A lower window, such as that of a phone on its side, shows everything smaller. */
const FULL_SIZE_HEIGHT = 450;

/**
 * crtPage is declared further down, which works because it is read only on render, when the module
 * has been fully evaluated.
 */
export function TitleScreen({ onStart }: { onStart: () => void }) {
  // A height of 360 gives 360 / 450 = 0.8, while 900 is held at 1, so nothing is ever enlarged.
  // The transform shrinks the drawing around its center and leaves the layout as it was.
  const scale = Math.min(1, useWindowDimensions().height / FULL_SIZE_HEIGHT);
  return (
    <Pressable role="button" onPress={onStart} style={crtPage.page}>
      <View style={{ alignItems: 'center', transform: [{ scale }] }}>
        <CrtText style={crtPage.title}>{'LAYER\nRUNNER'}</CrtText>
        <View style={[crtPage.rule, styles.rule]} />
        <CrtText style={styles.subtitle}>A PRINT SURVIVAL GAME</CrtText>
        <CrtText style={styles.howTo}>{'TAP DEFECTS BEFORE\nTHE LAYER CURES'}</CrtText>
        <View style={styles.legend}>
          {DEFECT_KINDS.map((kind) => {
            // The grid takes symbol and color from the same table, so the legend can't differ from
            // what appears in play.
            const { symbol, label, color } = DEFECT_LOOKS[kind];
            return (
              <View key={kind} style={styles.legendItem}>
                <CrtText style={[styles.legendSymbol, { color }]}>{symbol}</CrtText>
                <CrtText style={styles.legendLabel}>{label}</CrtText>
              </View>
            );
          })}
        </View>
        <CrtText style={styles.rules}>{'EACH MISSED DEFECT = -1 LIFE\nCLEAN LAYERS BUILD COMBOS'}</CrtText>
        <Blink style={crtPage.prompt}>[ TAP TO START ]</Blink>
      </View>
    </Pressable>
  );
}

/** What the screens before and after a run have in common. */
export const crtPage = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  title: {
    fontSize: 44,
    fontWeight: '900',
    lineHeight: 50,
    letterSpacing: 6,
    textAlign: 'center',
    ...glow(CRT_PALETTE.green, 12),
  },
  rule: { width: 200, height: 2 },
  prompt: { fontSize: 16, letterSpacing: 2 },
});

/**
 * The shared rule has a size but no color, so each page must add its own or the line stays
 * invisible. In the legend two items and the gap fill the width exactly, 90 + 10 + 90 = 190, and a
 * third wraps; a wider item or gap would leave one per line.
 */
const styles = StyleSheet.create({
  rule: { marginVertical: 14, backgroundColor: CRT_PALETTE.greenDim },
  subtitle: { marginBottom: 20, fontSize: 11, letterSpacing: 2, color: CRT_PALETTE.greenDim },
  howTo: { fontSize: 13, lineHeight: 20, letterSpacing: 1, textAlign: 'center', color: CRT_PALETTE.text },
  // two kinds side by side
  legend: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, width: 190, marginTop: 16, marginBottom: 20 },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 4, width: 90 },
  legendSymbol: { fontSize: 16 },
  legendLabel: { fontSize: 10, letterSpacing: 1, color: CRT_PALETTE.greenDim },
  rules: {
    marginBottom: 20,
    fontSize: 10,
    lineHeight: 16,
    letterSpacing: 0.5,
    textAlign: 'center',
    color: CRT_PALETTE.greenDim,
  },
});
