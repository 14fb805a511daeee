/*
 * Decides what the firmware card may say and do, and leaves the drawing to its view. Versions and
 * progress come from the printer model, and the two commands go out through mutations. A command
 * that went through is followed by a stretch in which the card waits for the printer to report it,
 * so that the same button can't be pressed again in the gap. Whether the firmware takes the
 * commands decides if the view gets handlers at all.
 */
import { useCheckForFirmwareUpdate, useLaunchFirmwareUpdate } from '../../printer/commands/commandHooks';
import { useFailureToast } from '../../printer/commands/useFailureToast';
import { useFirmwareCheckCooldown } from '../../printer/commands/firmwareCheckCooldown';
import { supportsFirmwareUpdateRpc } from '../../printer/catalogue/firmwareVersion';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { useNatsFirmwareUpdateAvailability } from '../../realtime/broadcasts/useNatsData';
import { NoAnswerError } from '../../realtime/commands/rpcFailure';
import { FirmwareCardView } from './FirmwareCardView';
import { useAwaitedReport } from './useAwaitedReport';

/**
 * The longest that the card waits for a report after a launch or a check; past that, it goes by
 * the printer's state alone again.
 */
const LAUNCH_HOLD_MS = 60_000;
const CHECK_HOLD_MS = 10_000;

/** Belongs to one printer: give it the serial as its key. */
export function FirmwareCard() {
  const { tellFailure } = useFailureToast();
  const { serial, firmware, actions, deviceInfo, isRealtimeConnected } = usePrinterModel();
  const { currentVersion, availableVersion, isUpdateRequired, isCheckInProgress, updateInProgress } = firmware;
  const launch = useLaunchFirmwareUpdate();
  const check = useCheckForFirmwareUpdate();
  const { canCheck, isCoolingDown, markChecked } = useFirmwareCheckCooldown(serial);
  const hasOfferReport = useNatsFirmwareUpdateAvailability() !== null;
  const [isLaunchAwaited, awaitLaunch] = useAwaitedReport(updateInProgress !== null, LAUNCH_HOLD_MS);
  const [isCheckAwaited, awaitCheck] = useAwaitedReport(isCheckInProgress, CHECK_HOLD_MS);

  // Stands below the hooks, which React needs to run in the same order on each render.
  if (!currentVersion && !availableVersion && !updateInProgress) return null;

  function sendLaunch() {
    launch.mutate(undefined, {
      onSuccess: awaitLaunch,
      onError(error) {
        // The printer may well have begun.
        if (error instanceof NoAnswerError) awaitLaunch();
        tellFailure((t) => t('printerView.firmwareUpdateFailed'), error);
      },
    });
  }

  // A successful check starts the cooldown as well as the wait. Once the wait is over, the
  // cooldown is what lets the card call the firmware up to date, even without an offer report.
  function sendCheck() {
    check.mutate(undefined, {
      onSuccess() {
        markChecked();
        awaitCheck();
      },
      onError: (error) => tellFailure((t) => t('printerView.firmwareCheckFailed'), error),
    });
  }

  // The buttons keep their place while the link is down, so that nothing moves when it comes back.
  const takesCommands = supportsFirmwareUpdateRpc(deviceInfo.printerTypeInfo?.canonicalId, currentVersion);
  const isBlocked = !actions.canUpdateFirmware;
  // An offer report counts here even if it names a newer version, because the view looks at the
  // available version first and then never gets to this verdict.
  const isToldUpToDate = hasOfferReport || isCoolingDown;
  return (
    <FirmwareCardView
      currentVersion={currentVersion}
      availableVersion={availableVersion}
      isCheckInProgress={isCheckInProgress || isCheckAwaited}
      updateInProgress={updateInProgress}
      isTooOld={isUpdateRequired}
      isUpToDate={isToldUpToDate && isRealtimeConnected && !isUpdateRequired}
      onUpdate={takesCommands ? sendLaunch : undefined}
      isUpdatePending={launch.isPending || isLaunchAwaited || isBlocked}
      onCheck={takesCommands && canCheck ? sendCheck : undefined}
      isCheckPending={check.isPending || isBlocked}
    />
  );
}
