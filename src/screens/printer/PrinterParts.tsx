import { StyleSheet, View } from 'react-native';

import { isActivelyRunning } from '../../printer/commands/printTransitions';
import { illustrationModel } from '../../printer/illustration/illustrationLayers';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { isFontLarge } from '../../ui/largeFont';
import { BuildPlatformCard } from './cards/BuildPlatformCard';
import { CartridgesCard } from './cards/CartridgesCard';
import { isPartLoading } from './cards/partCard';
import { PrinterStatusCard } from './cards/PrinterStatusCard';
import { TankCard } from './cards/TankCard';
import { FirmwareCard } from './FirmwareCard';
import { PAGE_GAP } from './measures';

/** The state of platform, tank, cartridges and firmware. While a print runs only the cartridges need the user. */
export function PrinterParts() {
  const { serial, status, activePrint, deviceInfo, isInitialLoading } = usePrinterModel();
  // Nothing is known of them now, which the notice above has said already.
  if (status.state === 'offline' && !isInitialLoading) return null;
  const isPowderBed = deviceInfo.printerTypeInfo?.technology === 'sls';
  const isAtWork = isActivelyRunning(status.state) || (status.state === 'preprint' && activePrint !== null);
  return (
    <>
      {!isPowderBed && !isAtWork && <StatusGrid />}
      {!isPowderBed && <CartridgesCard />}
      {!isAtWork && <FirmwareCard key={serial} />}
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
