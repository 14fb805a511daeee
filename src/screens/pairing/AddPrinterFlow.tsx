/*
 * Puts the pairing screen together around one flow object: usePairingFlow holds the stage, while
 * the camera, the two trays and the bottom bar are drawn from it and send what the user does back
 * to it. The camera stays mounted behind the trays and is only made inert outside the scan stage,
 * so going back to scanning needs no new mount. The bar is rendered in each stage and changes its
 * mode instead.
 */
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { InertView } from '../../platform/InertView';
import { usePrinters } from '../../printer/choice/printersQuery';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { RoundIconButton } from '../../ui/RoundIconButton';
import { useThemeColors } from '../../ui/theme/themeStore';
import { CameraOffCard } from './CameraOffCard';
import { CodeEntryTray } from './CodeEntryTray';
import { PairingBottomBar, type PairingBarMode } from './PairingBottomBar';
import { FLASH_MS } from './pairingConstants';
import { getPairingErrorMessage } from './pairingErrors';
import { PairingSuccessTray } from './PairingSuccessTray';
import { QrCamera } from './QrCamera';
import { ScanWindow } from './ScanWindow';
import { usePairedPrinterEdition } from './usePairedPrinterEdition';
import { type PairingFlowProps, usePairingFlow } from './usePairingFlow';

interface AddPrinterFlowProps extends PairingFlowProps {
  /** For a flow without a camera: opens one that has it. */
  onScanRequest?: () => void;
  /**
   * Called by the arrow that lies over the camera area.
   */
  onBack: () => void;
  /**
   * Called by the tray for the code, once it has slid away.
   */
  onClose: () => void;
}

/** Adds a printer to the account, from the code that it shows to its picture in the user's hands. */
export function AddPrinterFlow({ onScanRequest, onBack, onClose, ...props }: AddPrinterFlowProps) {
  const { t } = useTranslation();
  const { background } = useThemeColors();
  const flow = usePairingFlow(props);
  const { stage, errorCode, hasCamera, pairedSerial } = flow;
  const { data: printers } = usePrinters();
  // Stays undefined until the list of printers holds the paired serial, so the success tray has to
  // cope with a model that is not known yet.
  const machineTypeId = printers?.find(({ serial }) => serial === pairedSerial)?.machine_type_id;
  const edition = usePairedPrinterEdition(pairedSerial, machineTypeId);
  // Zero until the bar is laid out for the first time. The scan window and the success tray get it
  // as their foot, so a bar that grows with an error message moves them too.
  const [barHeight, setBarHeight] = useState(0);
  // One message for two places: the tray shows it in the code stage, the bar only while it is
  // visible.
  const errorMessage = errorCode ? getPairingErrorMessage(t, errorCode) : undefined;

  return (
    <View style={[styles.fill, { backgroundColor: background }]}>
      {hasCamera && (
        <InertView inert={stage !== 'scan'} style={StyleSheet.absoluteFill}>
          <CameraArea
            isLive={props.camera === 'live'}
            isScanning={flow.isScanning}
            isFlashing={flow.isFlashing}
            onCode={flow.takeScanned}
            onBack={onBack}
            foot={barHeight}
          />
        </InertView>
      )}
      {stage === 'code' && (
        <CodeEntryTray
          code={flow.code}
          onChangeCode={flow.changeCode}
          onSubmit={flow.submitCode}
          submitting={flow.isSubmitting}
          errorMessage={errorMessage}
          onScan={hasCamera ? flow.scanAgain : onScanRequest}
          hasScannerBehind={hasCamera}
          onClose={onClose}
        />
      )}
      {stage === 'success' && (
        <PairingSuccessTray
          machineTypeId={machineTypeId}
          edition={edition}
          fromCode={flow.isFromCode}
          onDone={flow.finish}
          foot={barHeight}
        />
      )}
      <PairingBottomBar
        mode={barMode(flow)}
        visible={flow.isBarVisible}
        errorMessage={flow.isBarVisible ? errorMessage : undefined}
        onEnterCode={flow.enterCode}
        onRetry={flow.scanAgain}
        onContinue={flow.finish}
        onHeight={setBarHeight}
      />
    </View>
  );
}

/**
 * The order of the checks decides: success outranks an error, and an error outranks a running
 * submission. In the code stage an error code does not count, so the bar gets 'connecting' while
 * submitting and 'scan' otherwise.
 */
function barMode({ stage, errorCode, isSubmitting }: ReturnType<typeof usePairingFlow>): PairingBarMode {
  if (stage === 'success') return 'success';
  if (errorCode && stage === 'scan') return 'error'; // the tray for the code tells its own
  return isSubmitting ? 'connecting' : 'scan';
}

interface CameraAreaProps {
  isLive: boolean;
  isScanning: boolean;
  isFlashing: boolean;
  onCode: (text: string) => void;
  onBack: () => void;
  /** What the bar covers. */
  foot: number;
}

function CameraArea({ isLive, isScanning, isFlashing, onCode, onBack, foot }: CameraAreaProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const { accent, icon } = useThemeColors();
  // Nothing here sets it back to false, so a camera that has failed is tried again only when this
  // area is mounted anew.
  const [isBroken, setBroken] = useState(false);
  // Decides between the picture with its scan window and the card. When the card shows although
  // isLive is true, the camera must have failed, which is why isLive is handed to it as isBroken.
  // The way back is there in both cases.
  const hasPicture = isLive && !isBroken;
  return (
    <>
      <StatusBar style="light" />
      <View style={styles.camera}>
        {hasPicture && <QrCamera scanning={isScanning} onCode={onCode} onUnavailable={() => setBroken(true)} />}
        <Flash isOn={isFlashing} />
      </View>
      {hasPicture && <ScanWindow accent={accent} head={insets.top + 64} foot={foot} />}
      {hasPicture && <View pointerEvents="none" style={[styles.topShade, { height: insets.top + 72 }]} />}
      {!hasPicture && (
        <View pointerEvents="box-none" style={styles.accessOff}>
          <CameraOffCard isBroken={isLive} />
        </View>
      )}
      <RoundIconButton
        effect="steps"
        icon={<VelmarinIcon name={Icon.ArrowLeft} size={24} color={icon} />}
        accessibilityLabel={t('qrPairing.back')}
        onPress={onBack}
        style={[styles.back, { top: insets.top + 8 }]}
        testID="pairing-back"
      />
    </>
  );
}

/** The answer in the moment in which a code is seen. */
function Flash({ isOn }: { isOn: boolean }) {
  const opacity = useSharedValue(0);
  useEffect(() => {
    // Setting a plain value also ends a fade that is still running.
    if (!isOn) {
      opacity.set(0);
      return;
    }
    // The fade starts from this value; without it the animation would run from 0 to 0 and nothing
    // would be seen. White holds for 0.18 of FLASH_MS and then fades over one FLASH_MS, 1.18 times
    // FLASH_MS in all, unless isOn turns false earlier.
    opacity.set(1);
    opacity.set(withDelay(FLASH_MS * 0.18, withTiming(0, { duration: FLASH_MS, easing: Easing.out(Easing.quad) })));
  }, [opacity, isOn]);
  const style = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View pointerEvents="none" style={[styles.flash, style]} testID="pairing-flash" />;
}

const styles = StyleSheet.create({
  fill: { flex: 1, overflow: 'hidden' },
  camera: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' },
  flash: { ...StyleSheet.absoluteFill, backgroundColor: '#FFFFFF' },
  topShade: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: 'rgba(0,0,0,0.3)' },
  accessOff: { ...StyleSheet.absoluteFill, justifyContent: 'center', paddingHorizontal: 20 },
  back: { position: 'absolute', left: 20 },
});
