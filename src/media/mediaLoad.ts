import { useEffect, useRef } from 'react';

import { isMediaDownloadComplete, type MediaDownloadProgress } from '../lib/downloadProgress';
import { getNetworkState } from '../platform/network';
import { trackEvent } from '../telemetry/analytics';
import type { AnalyticsEventName } from '../telemetry/analyticsEvents';
import { mediaLog } from '../telemetry/appLog';
import { formatProperties } from './formatProperties';

export interface MediaLoadContext {
  serial: string;
  printerType: string | null;
  firmwareVersion?: string | null;
  /** Absent for photos that are taken on demand. */
  transport?: 'nats' | 'skyhub';
}

type MediaLoadOutcome =
  | { outcome: 'shown' }
  | { outcome: 'failed'; failReason: string }
  | { outcome: 'abandoned'; endReason: 'left_tab' | 'left_screen' | 'feed_lost' };

type Mark = 'photo_ready' | 'download_started' | 'source_ready';

/** How one picture or film came to the screen. */
export interface MediaLoad {
  readonly event: AnalyticsEventName;
  readonly startedAt: number;
  context: MediaLoadContext;
  networkType: string | null;
  marks: Partial<Record<Mark, number>>;
  /** Null while nobody tells of downloads; false when the medium was there already. */
  downloaded: boolean | null;
  bytes: number | null;
  ended: boolean;
}

let lastNetworkType: string | null = null;

export function openMediaLoad(event: AnalyticsEventName, context: MediaLoadContext, startedAt = Date.now()): MediaLoad {
  const load: MediaLoad = {
    event,
    startedAt,
    context,
    networkType: lastNetworkType,
    marks: {},
    downloaded: null,
    bytes: null,
    ended: false,
  };
  getNetworkState().then(
    ({ type }) => {
      lastNetworkType = type;
      load.networkType = type;
    },
    () => {}, // the last known type says enough
  );
  return load;
}

/** The first time counts. */
export function markMediaLoad({ marks }: MediaLoad, mark: Mark, at = Date.now()): void {
  marks[mark] ??= at;
}

/** What was downloaded whole before the load began is not its download. */
function noteMediaDownload(load: MediaLoad, progress: MediaDownloadProgress | null): void {
  load.downloaded ??= false;
  if (!progress || (progress.startedAt < load.startedAt && isMediaDownloadComplete(progress))) return;
  load.downloaded = true;
  load.bytes = progress.total ?? progress.received;
  markMediaLoad(load, 'download_started', Math.max(progress.startedAt, load.startedAt));
}

/** Sends the load's one event; a second end says nothing. */
export function finishMediaLoad(load: MediaLoad, result: MediaLoadOutcome, at = Date.now()): void {
  if (load.ended) return;
  load.ended = true;
  const { event, startedAt, context, marks, downloaded, bytes } = load;
  const since = (mark: Mark) => (marks[mark] === undefined ? null : marks[mark] - startedAt);
  const properties = {
    serial: context.serial,
    printer_type: context.printerType,
    firmware_version: context.firmwareVersion ?? null,
    transport: context.transport ?? null,
    network_type: load.networkType,
    duration_ms: at - startedAt,
    outcome: result.outcome,
    fail_reason: result.outcome === 'failed' ? result.failReason : null,
    end_reason: result.outcome === 'abandoned' ? result.endReason : null,
    cache_hit: downloaded === null ? null : !downloaded,
    bytes,
    photo_ready_ms: since('photo_ready'),
    download_started_ms: since('download_started'),
    source_ready_ms: since('source_ready'),
    display_ms: result.outcome === 'shown' && marks.source_ready !== undefined ? at - marks.source_ready : null,
  };
  trackEvent(event, properties);
  mediaLog.log(`${event} ${formatProperties(properties)}`);
}

export interface MediaLoadSignals {
  /** The medium is what the user looks at, or waits for. */
  active: boolean;
  photoReady?: boolean;
  /** It is on the device. */
  sourceReady: boolean;
  shown: boolean;
  failReason?: string | null;
  /** Left out where nothing is known of downloads. */
  progress?: MediaDownloadProgress | null;
}

/** Measures how a medium comes to the screen: once for each time that it is wanted. */
export function useMediaLoadTracking(
  event: AnalyticsEventName,
  context: MediaLoadContext,
  signals: MediaLoadSignals,
): void {
  const current = useRef<MediaLoad | null>(null);

  useEffect(() => {
    const now = Date.now();
    if (!signals.active) {
      if (current.current) finishMediaLoad(current.current, { outcome: 'abandoned', endReason: 'left_tab' }, now);
      current.current = null;
      return;
    }
    const load = (current.current ??= openMediaLoad(event, context, now));
    if (load.ended) return;
    load.context = context;
    if (signals.progress !== undefined) noteMediaDownload(load, signals.progress);
    if (signals.photoReady) markMediaLoad(load, 'photo_ready', now);
    if (signals.sourceReady) markMediaLoad(load, 'source_ready', now);
    if (signals.failReason) finishMediaLoad(load, { outcome: 'failed', failReason: signals.failReason }, now);
    else if (signals.shown) finishMediaLoad(load, { outcome: 'shown' }, now);
  });

  useEffect(
    () => () => {
      if (current.current) finishMediaLoad(current.current, { outcome: 'abandoned', endReason: 'left_screen' });
      current.current = null;
    },
    [],
  );
}
