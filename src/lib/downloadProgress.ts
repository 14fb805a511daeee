import { hasPassed } from './hasPassed';
import { createListeners } from './listeners';

export interface MediaDownloadProgress {
  readonly received: number;
  /** null when the size is not known */
  readonly total: number | null;
  readonly startedAt: number;
  /** bytes that were already there when the download went on */
  readonly startedAtReceived?: number;
  /** when `received` last grew */
  readonly lastProgressAt: number;
}

const MEDIA_DOWNLOAD_STALL_MS = 10_000;
const PUBLISH_INTERVAL_MS = 100;
const PUBLISH_FRACTION = 0.1;
const ETA_AFTER_MS = 1500;

/** What downloads report, and what readers see of it: at most every 100 ms, or a tenth of the download sooner. */
const live = new Map<string, MediaDownloadProgress>();
const published = new Map<string, MediaDownloadProgress>();
const { subscribe, notify } = createListeners();
let timer: ReturnType<typeof setTimeout> | null = null;
let lastPublishedAt = 0;
let generation = 0;

/** Moves when everything is cleared. A download that began before it reports nothing any more. */
export function getProgressGeneration(): number {
  return generation;
}

/** True when readers saw the counts at once. */
export function reportMediaDownloadProgress(key: string, received: number, total: number | null): boolean {
  const now = Date.now();
  const previous = live.get(key);
  live.set(
    key,
    received > 0 && previous ? grown(previous, received, total, now) : started(previous, received, total, now),
  );
  const isLeap =
    total !== null && total > 0 && received - (published.get(key)?.received ?? 0) >= PUBLISH_FRACTION * total;
  if (isLeap || hasPassed(PUBLISH_INTERVAL_MS, lastPublishedAt, now)) {
    publish(now);
    return true;
  }
  timer ??= setTimeout(() => publish(Date.now()), PUBLISH_INTERVAL_MS);
  return false;
}

function grown(previous: MediaDownloadProgress, received: number, total: number | null, now: number) {
  const lastProgressAt = received > previous.received ? now : previous.lastProgressAt;
  return { ...previous, received, total, lastProgressAt };
}

/** A download that starts over without ever having got a byte has not progressed meanwhile either. */
function started(previous: MediaDownloadProgress | undefined, received: number, total: number | null, now: number) {
  const isStillEmpty = received === 0 && previous?.received === 0;
  return { received, total, startedAt: now, lastProgressAt: isStillEmpty ? previous.lastProgressAt : now };
}

export function beginMediaDownloadProgress(key: string): void {
  if (!live.has(key)) reportMediaDownloadProgress(key, 0, null);
}

/** The download goes on with what it had: its time left counts from here. */
export function resumeMediaDownloadProgress(key: string, received: number, total: number | null): void {
  const now = Date.now();
  live.set(key, { received, total, startedAt: now, startedAtReceived: received, lastProgressAt: now });
  publish(now);
}

export function settleMediaDownloadProgress(key: string): void {
  if (live.get(key)?.received !== published.get(key)?.received) publish(Date.now());
}

export function clearMediaDownloadProgress(key: string): void {
  const wasLive = live.delete(key);
  if (published.delete(key) || wasLive) publish(Date.now());
}

export function clearAllMediaDownloadProgress(): void {
  generation += 1;
  const hadAny = live.size > 0 || published.size > 0;
  live.clear();
  published.clear();
  if (hadAny) publish(Date.now());
}

export function getMediaDownloadProgress(key: string): MediaDownloadProgress | null {
  return published.get(key) ?? null;
}

export const subscribeMediaDownloadProgress = subscribe;

function publish(now: number): void {
  if (timer) clearTimeout(timer);
  timer = null;
  lastPublishedAt = now;
  for (const [key, progress] of live) published.set(key, progress);
  notify();
}

export function mediaDownloadFraction(progress: MediaDownloadProgress | null): number | null {
  if (!progress?.total || progress.total < 0) return null;
  return Math.min(1, Math.max(0, progress.received / progress.total));
}

export function isMediaDownloadComplete(progress: MediaDownloadProgress | null): boolean {
  return mediaDownloadFraction(progress) === 1;
}

export function mediaDownloadEta(
  progress: MediaDownloadProgress | null,
  now = Date.now(),
): { bytesPerSecond: number; msRemaining: number } | null {
  if (!progress?.total || progress.received <= 0 || progress.received >= progress.total) return null;
  const elapsedMs = now - progress.startedAt;
  if (elapsedMs < ETA_AFTER_MS) return null;
  const bytesPerSecond = ((progress.received - (progress.startedAtReceived ?? 0)) / elapsedMs) * 1000;
  if (bytesPerSecond <= 0) return null;
  return { bytesPerSecond, msRemaining: ((progress.total - progress.received) / bytesPerSecond) * 1000 };
}

export function isMediaDownloadStalled(progress: MediaDownloadProgress | null, now = Date.now()): boolean {
  if (!progress || isMediaDownloadComplete(progress)) return false;
  return hasPassed(MEDIA_DOWNLOAD_STALL_MS, progress.lastProgressAt, now);
}
