import { useEffect, useState, useSyncExternalStore } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { sleep } from '../../lib/sleep';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { capturePhotoOnDemand } from '../../skyhub/photosOnDemand';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import { useToast } from '../../ui/toast/toast';
import { capturePrinterPhoto, type CapturedPhoto } from '../capturePrinterPhoto';
import { measureCapture } from '../captureLoad';
import { markMediaLoad, type MediaLoad, type MediaLoadContext } from '../mediaLoad';
import { createPhotoHolder } from '../photoHolder';
import { deleteSnapshot, downloadSnapshot } from '../snapshotFiles';
import { type SaveMediaActions, useSaveMedia } from '../useSaveMedia';
import { snapshotFailureReport } from './snapshotFailure';

/** A photo that is there at once would flash by unseen. */
const MIN_CAPTURE_MS = 650;
const HOLD_MS = 60_000;

interface LiveSnapshotOptions {
  /** What the user watches; null while nothing streams. */
  stream: object | null;
  context: MediaLoadContext;
  printerName: string;
  /** The printer then takes the photo in a short pause. */
  isMidPrint?: boolean;
}

export interface LiveSnapshotController extends SaveMediaActions {
  phase: 'idle' | 'capturing' | 'captured';
  uri: string | null;
  capture: () => void;
  discard: () => void;
}

/**
 * A photo beside the live picture, taken by the printer itself. It outlives the stream, but makes way for a new one, and
 * goes after a minute unless the user has saved or shared it.
 */
export function useLiveSnapshot({
  stream,
  context,
  printerName,
  isMidPrint = false,
}: LiveSnapshotOptions): LiveSnapshotController {
  const { serial } = context;
  const { t } = useTranslation();
  const { showToast } = useToast();
  const link = usePrinterLink();
  const [{ holder, handOn }] = useState(createSnapshotHolder);
  const { phase, uri } = useSyncExternalStore(holder.subscribe, holder.getState, holder.getState);
  const [keptUri, setKeptUri] = useState<string | null>(null);
  const { onSave, onShare, saving, sharing } = useSaveMedia(async () => handOn(), 'image', 'local');

  useEffect(() => holder.reset, [holder, serial]);
  useEffect(() => {
    if (stream || holder.getState().phase === 'capturing') holder.reset();
  }, [holder, stream]);
  useEffect(() => {
    if (uri === null || uri === keptUri) return undefined;
    const timer = setTimeout(holder.reset, HOLD_MS);
    return () => clearTimeout(timer);
  }, [holder, uri, keptUri]);

  async function takePhoto(signal: AbortSignal): Promise<CapturedPhoto> {
    const printer = isMidPrint ? link : null;

    async function onDemand(load: MediaLoad): Promise<CapturedPhoto> {
      const url = await capturePhotoOnDemand(serial, signal);
      markMediaLoad(load, 'photo_ready');
      return { uri: await downloadSnapshot(url, printerName), capturedAt: null };
    }

    if (printer) showToast({ message: t('printerView.snapshotPausesPrint') });
    try {
      return await measureCapture(
        { event: AnalyticsEvent.LiveCamSnapshot, context, signal, endReason: 'feed_lost' },
        async (load) => {
          const taking = printer ? capturePrinterPhoto(printer, 'mid_print', printerName, signal) : onDemand(load);
          const marked = taking.then((photo) => {
            markMediaLoad(load, 'source_ready');
            return photo;
          });
          const [photo] = await Promise.all([marked, sleep(MIN_CAPTURE_MS)]);
          return photo;
        },
      );
    } catch (error) {
      if (signal.aborted) throw error;
      console.warn('[useLiveSnapshot] capture failed', error);
      // the printer's own refusal is reported already
      const report = (!printer && snapshotFailureReport(error)) || undefined;
      showToast({ variant: 'error', message: t('printerView.snapshotFailed'), report });
      throw error;
    }
  }

  return {
    phase: phase === 'ready' ? 'captured' : phase === 'capturing' ? 'capturing' : 'idle',
    uri,
    capture() {
      const { phase: current } = holder.getState();
      if (stream && current !== 'capturing' && current !== 'ready') void holder.take(takePhoto);
    },
    discard: holder.reset,
    onSave() {
      setKeptUri(uri);
      onSave();
    },
    saving,
    onShare() {
      setKeptUri(uri);
      onShare();
    },
    sharing,
  };
}

/** What was saved or shared is not deleted with the photo on the screen: the gallery or another app may still read it. */
function createSnapshotHolder() {
  const handedOn = new Set<string>();
  const holder = createPhotoHolder((uri) => {
    if (!handedOn.has(uri)) deleteSnapshot(uri);
  });
  return {
    holder,
    handOn(): string {
      const { uri } = holder.getState();
      if (uri === null) throw new Error('No snapshot to save');
      handedOn.add(uri);
      return uri;
    },
  };
}
