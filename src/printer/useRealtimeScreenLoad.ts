import { useNatsDeviceInfo, useNatsFirmwareInfo } from '../realtime/broadcasts/useNatsData';
import { type PrinterLink, usePrinterLink } from '../realtime/commands/usePrinterLink';
import type { PhaseTable, RequestMatcher } from '../telemetry/requestPhases';
import { type ScreenLoadOptions, useScreenLoad } from '../telemetry/screenLoad';
import { getPrinterCanonicalId } from './catalogue/printerTypes';

export interface RealtimeScreenLoadOptions extends Omit<ScreenLoadOptions, 'phases' | 'ready'> {
  /** The printer as the screen knows it; counts where the printer has no realtime link. */
  serial: string | null;
  /** Whether the screen is ready, given whether the realtime link is healthy. */
  ready(linkHealthy: boolean): boolean;
  /** The name of the phase that loads pictures and videos. */
  media: 'hero_media' | 'thumbnails';
}

/** `useScreenLoad` for a screen whose content comes over the current printer's realtime link. */
export function useRealtimeScreenLoad(name: string, options: RealtimeScreenLoadOptions): void {
  const { serial: screenSerial, ready, media, failReason, context, ...rest } = options;
  const link = usePrinterLink();
  const deviceInfo = useNatsDeviceInfo();
  const firmwareInfo = useNatsFirmwareInfo();
  const serial = link?.natsSerial ?? screenSerial;

  useScreenLoad(name, {
    ...rest,
    ready: ready(link !== null && link.isConnected && !link.hasConnectionError),
    failReason: linkFailure(link) ?? failReason,
    phases: serial ? realtimePhases(serial, media) : {},
    context: {
      serial,
      printerType: context?.printerType ?? getPrinterCanonicalId(deviceInfo?.machineTypeId),
      firmwareVersion: context?.firmwareVersion ?? (firmwareInfo?.version || null),
    },
  });
}

/** Pictures and videos: of one printer, as far as they come from it, or of any. */
export function mediaPhase(serial?: string): readonly RequestMatcher[] {
  return [{ kind: 'asset', ...(serial && { serial }) }, { kind: 'media' }];
}

function realtimePhases(serial: string, media: RealtimeScreenLoadOptions['media']): PhaseTable {
  return {
    broker_auth: { kind: 'broker_auth' },
    broker_connect: { kind: 'broker_connect' },
    subscribe: { kind: 'subscribe', serial },
    broadcasts: { kind: 'broadcast', serial },
    [media]: mediaPhase(serial),
  };
}

function linkFailure(link: PrinterLink | null): string | null {
  if (!link) {
    return 'no_realtime';
  }
  if (link.hasConnectionError) {
    return 'connection_error';
  }
  return link.hasDegradedFunctionality ? 'degraded' : null;
}
