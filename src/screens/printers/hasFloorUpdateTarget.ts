import { isFirmwareOutdated } from '../../printer/catalogue/firmwareVersion';
import type { PrinterFirmwares } from '../../skyhub/firmwares';

/** Whether the cloud offers the printer a firmware that lifts it to the floor. */
export function hasFloorUpdateTarget(
  firmwares: readonly PrinterFirmwares[] | undefined,
  serial: string,
  floor: string,
): boolean {
  const known = firmwares?.find((candidate) => candidate.serial === serial);
  const latest = known?.latest_firmwares?.[0];
  if (!known || !latest) return false;
  const isInstalled = Boolean(known.firmware_uuid) && known.firmware_uuid === latest.firmware_uuid;
  return !isInstalled && !isFirmwareOutdated(latest.firmware_name, floor);
}
