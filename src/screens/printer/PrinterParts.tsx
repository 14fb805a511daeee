import type { ReactNode, RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { isActivelyRunning } from '../../printer/commands/printTransitions';
import { illustrationModel } from '../../printer/illustration/illustrationLayers';
import type { PrinterModel } from '../../printer/model/printerModel';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { BedTemperatureCard } from '../../printer/sensors/BedTemperatureCard';
import { BuildChamberCard } from '../../printer/sensors/BuildChamberCard';
import { HopperCard } from '../../printer/sensors/HopperCard';
import { isFontLarge } from '../../ui/largeFont';
import { BuildPlatformCard } from './cards/BuildPlatformCard';
import { CartridgesCard } from './cards/CartridgesCard';
import { isPartLoading } from './cards/partCard';
import { PrinterStatusCard } from './cards/PrinterStatusCard';
import { TankCard } from './cards/TankCard';
import { FirmwareCard } from './FirmwareCard';
import { PAGE_GAP } from './measures';
import type { PageMotion } from './suggested/useSuggestions';

/** The cards beside the pressed one have gone when a quarter of its way is done. */
const FADE_END = 0.25;

interface PrinterPartsProps {
  /** A suggested job starts: the cards keep their places until it has arrived, and then move as one. */
  isStarting: boolean;
  motion: PageMotion;
  /** What comes after the status cards. */
  below: RefObject<View | null>;
  /** What stands under the cards. */
  children: ReactNode;
}

/** A print runs, and of the printer's parts only the cartridges need the user. */
export function isAtWork({ status, activePrint }: PrinterModel): boolean {
  return isActivelyRunning(status.state) || (status.state === 'preprint' && activePrint !== null);
}

/** The state of platform, tank, cartridges and firmware. */
export function PrinterParts({ isStarting, motion, below, children }: PrinterPartsProps) {
  const { isMoving, progress, shift } = motion;
  const model = usePrinterModel();
  const { serial, status, deviceInfo, isInitialLoading } = model;
  const fade = useAnimatedStyle(
    () => ({ opacity: isMoving ? Math.max(0, 1 - progress.get() / FADE_END) : 1 }),
    [isMoving, progress],
  );
  const slide = useAnimatedStyle(
    () => ({ transform: [{ translateY: isMoving ? progress.get() * shift.get() : 0 }] }),
    [isMoving, progress, shift],
  );
  // Nothing is known of them now, which the notice above has said already.
  if (status.state === 'offline' && !isInitialLoading) return children;
  const isPowderBed = deviceInfo.printerTypeInfo?.technology === 'sls';
  const hasAllCards = isStarting || !isAtWork(model);
  return (
    <>
      {isPowderBed && !isInitialLoading && (
        <>
          <HopperCard />
          <BedTemperatureCard />
          <BuildChamberCard />
        </>
      )}
      {!isPowderBed && hasAllCards && (
        <Animated.View style={fade}>
          <StatusGrid />
        </Animated.View>
      )}
      <Animated.View ref={below} collapsable={false} style={[styles.column, slide]}>
        {!isPowderBed && <CartridgesCard />}
        {hasAllCards && !isMoving && <FirmwareCard key={serial} />}
        {children}
      </Animated.View>
    </>
  );
}

/** The picture beside the cards that explain it. Where one is missing the others take its place. */
function StatusGrid() {
  const model = usePrinterModel();
  const hasPicture = illustrationModel(model.deviceInfo.printerTypeInfo?.canonicalId) !== null;
  const hasPlatform = model.buildPlatform !== null || isPartLoading(model, false);
  if (isFontLarge()) {
    return (
      <View style={styles.column}>
        <PrinterStatusCard />
        <BuildPlatformCard />
        <TankCard />
      </View>
    );
  }
  if (hasPicture) {
    return (
      <View style={styles.row}>
        <View style={styles.half}>
          <PrinterStatusCard />
        </View>
        <View style={[styles.half, styles.column]}>
          <BuildPlatformCard />
          <TankCard />
        </View>
      </View>
    );
  }
  return (
    <View style={styles.row}>
      {hasPlatform && (
        <View style={styles.half}>
          <BuildPlatformCard />
        </View>
      )}
      <View style={styles.half}>
        <TankCard />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: PAGE_GAP },
  column: { gap: PAGE_GAP },
  half: { flex: 1, minWidth: 0 },
});
