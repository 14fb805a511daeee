/*
 * Draws the printer illustrations in all their listed states and the sensor cards with full, low
 * and absent readings. The illustrations come from two constant lists that are crossed with each
 * other, while the sensor cards are written out one by one. Nothing here holds state; the only
 * outside input is the theme's background colour.
 */
import { StyleSheet, View } from 'react-native';

import type { IllustrationLayers, IllustrationModelId } from '../../printer/illustration/illustrationLayers';
import { UNCONFIRMED_LAYERS } from '../../printer/illustration/illustrationLayers';
import { PrinterTypeIllustration } from '../../printer/illustration/PrinterTypeIllustration';
import { BedTemperatureCardView } from '../../printer/sensors/BedTemperatureCardView';
import { BuildChamberCardView } from '../../printer/sensors/BuildChamberCardView';
import { HopperCardView } from '../../printer/sensors/HopperCardView';
import { useThemeColors } from '../../ui/theme/themeStore';

/**
 * The type checks each id but not that the list is complete, so a new model has to be added here
 * by hand to be drawn.
 */
const MODELS: readonly IllustrationModelId[] = ['tavocielo', 'tavocielomax', 'wren'];

/** Between them every state of every part. */
const STATES: readonly IllustrationLayers[] = [
  { tank: 'ready', platform: 'ready', dispense: ['cartridge-ready', 'cartridge-ready'] },
  { tank: 'latched', platform: 'inserted', dispense: ['cartridge-inserted', 'cartridge-disabled'] },
  { tank: 'error', platform: 'error', dispense: ['cartridge-error', 'pump-error'] },
  { tank: 'error-mixer', platform: 'ready', dispense: ['pump-ready', 'pump-inserted'] },
  { tank: 'missing', platform: 'missing', dispense: ['cartridge-missing', 'cartridge-missing'] },
  { tank: 'ready', platform: 'ready', dispense: ['pump-missing', 'pump-disabled'] },
];

/**
 * Each model gets a block of seven drawings, the six STATES and then the unconfirmed layers in
 * neutral, which makes 21 for three models. The index can serve as key because STATES never
 * changes its order or length.
 */
export function IllustrationSamples() {
  const { background } = useThemeColors();
  return MODELS.map((model) => (
    <View key={model} style={styles.drawings}>
      {STATES.map((layers, index) => (
        <View key={index} style={styles.drawing}>
          <PrinterTypeIllustration model={model} layers={layers} background={background} />
        </View>
      ))}
      <View style={styles.drawing}>
        <PrinterTypeIllustration model={model} layers={UNCONFIRMED_LAYERS} background={background} neutral />
      </View>
    </View>
  ));
}

/**
 * A null stands for a reading that is not there, so each card that accepts one is shown with and
 * without it. The long material name tries out the room for text.
 */
export function SensorSamples() {
  return (
    <>
      <HopperCardView massAmount={4.25} fillFraction={0.7} materialName="Nylon 12" />
      <HopperCardView massAmount={0.6} fillFraction={0.1} materialName="Nylon 12 with glass beads, refreshed" />
      <HopperCardView massAmount={null} fillFraction={0} materialName={null} />
      <BedTemperatureCardView temperatureC={172.4} />
      <BedTemperatureCardView temperatureC={null} />
      {(['present', 'missing', 'unknown'] as const).map((status) => (
        <BuildChamberCardView key={status} status={status} />
      ))}
    </>
  );
}

/**
 * The fixed width lets the drawings wrap: a row 400 wide holds three, 3 * 120 + 2 * 12 = 384, and
 * the fourth starts a new line.
 */
const styles = StyleSheet.create({
  drawings: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  drawing: { width: 120, height: 160 },
});
