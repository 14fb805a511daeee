/*
 * Exports one picture or film, by saving or by sharing, and tells the user and the reports how it
 * went. A press starts a run with its own abort controller: the file is resolved first, then
 * handed to the gallery or the share sheet. A failure is given a cause, and that cause picks the
 * toast, the log entry and how it is reported. Unmounting aborts the run, after which a failure
 * stays silent.
 */
import { useEffect, useRef, useState } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import { gallery } from '../platform/gallery';
import { AnalyticsEvent, trackEvent } from '../telemetry/analytics';
import { mediaLog } from '../telemetry/appLog';
import { Sentry } from '../telemetry/crashReporting';
import { reportUserFacingFailure } from '../telemetry/failureReport';
import { useToast } from '../ui/toast/toast';
import { diskSpace, mediaTrace, saveMediaToGallery, shareMedia } from './exportMedia';
import { classifyMediaFailure, type MediaFailureCause } from './mediaFailures';
import type { MediaKind } from './mediaType';

type Action = 'save' | 'share';

export interface SaveMediaActions {
  onSave: () => void;
  saving: boolean;
  onShare: () => void;
  sharing: boolean;
}

/** Gives a file on the device. */
export type ResolveMedia = (signal: AbortSignal) => Promise<string>;

/** Keeps one picture or film in the phone's gallery, or passes it on. `transport` says where it comes from, for reports. */
export function useSaveMedia(
  resolve: ResolveMedia,
  kind: MediaKind,
  transport: 'nats' | 'skyhub' | 'local',
): SaveMediaActions {
  // Save and share each have a lock of their own, so one can run while the other does.
  const save = useMediaAction('save', saveMediaToGallery, { resolve, kind, transport });
  const share = useMediaAction('share', shareMedia, { resolve, kind, transport });
  return { onSave: save.trigger, saving: save.isRunning, onShare: share.trigger, sharing: share.isRunning };
}

interface MediaToExport {
  resolve: ResolveMedia;
  kind: MediaKind;
  transport: string;
}

function useMediaAction(
  action: Action,
  run: (uri: string, kind: MediaKind) => Promise<void>,
  { resolve, kind, transport }: MediaToExport,
) {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const [isRunning, setIsRunning] = useState(false);
  // Serves as the lock. A ref changes at once, whereas `isRunning` changes only with the next
  // render, so two quick presses could both pass a check of the state.
  const current = useRef<AbortController | null>(null);
  useEffect(
    () => () => {
      // The abort keeps a file that arrives later from being exported, and the null keeps
      // `trigger` from setting state after the unmount.
      current.current?.abort();
      current.current = null;
    },
    [],
  );

  // Handles the failures of `resolve` and `run` itself, so `trigger` need not catch them. The
  // signal goes to `resolve` only: an export that has begun runs to its end, and its success is
  // still told after an unmount.
  async function carryOut(controller: AbortController) {
    const { signal } = controller;
    const startedAt = Date.now();
    const elapsedMs = () => Date.now() - startedAt;
    const tell = (outcome: 'success' | 'failed', cause: MediaFailureCause | null) =>
      trackEvent(AnalyticsEvent.MediaExported, {
        action,
        kind,
        transport,
        outcome,
        cause,
        duration_ms: elapsedMs(),
      });
    // Remembers which of the two awaits threw, since the classification and the report depend on
    // it.
    let phase: 'resolve' | 'run' = 'resolve';
    try {
      mediaTrace(`${action} ${kind}: resolving`, { transport });
      const uri = await resolve(signal);
      // `resolve` may deliver in spite of the abort, and nothing may be exported for a screen that
      // has gone.
      if (signal.aborted) return;
      mediaTrace(`${action} ${kind}: resolved in ${elapsedMs()}ms`);
      phase = 'run';
      await run(uri, kind);
      mediaTrace(`${action} ${kind} → done in ${elapsedMs()}ms`);
      tell('success', null);
      // Only saving is confirmed, and only where the gallery is that of the phone.
      if (action === 'save' && gallery.isOfPhone) showToast({ variant: 'success', message: t(SAVED[kind]) });
    } catch (error) {
      // An abort usually makes `resolve` reject, which is no failure to tell or report.
      if (signal.aborted) return;
      const cause = classifyMediaFailure(error, phase, action);
      reportMediaFailure({ action, kind, phase, cause, transport, error, elapsedMs: elapsedMs() });
      tell('failed', cause);
      showToast({ variant: 'error', message: t(failureText(action, kind, cause)) });
    }
  }

  function trigger() {
    if (current.current) {
      mediaLog.log(`${action} ignored — ${kind} already in flight`);
      return;
    }
    const controller = new AbortController();
    current.current = controller;
    setIsRunning(true);
    // The lock opens after success, failure and abort alike, so the user can try again.
    void carryOut(controller).finally(() => {
      // After an unmount the ref is null and no longer matches, so no state is set.
      if (current.current !== controller) return;
      current.current = null;
      setIsRunning(false);
    });
  }
  return { trigger, isRunning };
}

const SAVED = { video: 'jobDetail.timelapseSaved', image: 'jobDetail.snapshotSaved' } as const;

/**
 * Texts by kind, then by cause. `save` and `share` are the general texts for causes that have none
 * of their own.
 */
const FAILURES = {
  video: {
    permission: 'jobDetail.timelapsePermissionDenied',
    offline: 'jobDetail.timelapseSaveFailedOffline',
    printerUnreachable: 'jobDetail.timelapseSaveFailedPrinterUnreachable',
    notStaged: 'jobDetail.timelapseSaveFailedNotStaged',
    corrupt: 'jobDetail.timelapseSaveFailedCorrupt',
    writeFailed: 'jobDetail.timelapseSaveFailedWrite',
    save: 'jobDetail.timelapseSaveFailed',
    share: 'jobDetail.timelapseShareFailed',
  },
  image: {
    permission: 'jobDetail.snapshotPermissionDenied',
    offline: 'jobDetail.snapshotSaveFailedOffline',
    printerUnreachable: 'jobDetail.snapshotSaveFailedPrinterUnreachable',
    notStaged: 'jobDetail.snapshotSaveFailedNotStaged',
    corrupt: 'jobDetail.snapshotSaveFailedCorrupt',
    writeFailed: 'jobDetail.snapshotSaveFailedWrite',
    save: 'jobDetail.snapshotSaveFailed',
    share: 'jobDetail.snapshotShareFailed',
  },
} as const;

/**
 * Some causes say nothing that would help the user and get the general text of the action: a video
 * with `unknown` on share gives `timelapseShareFailed`. The default branch looks the cause up by
 * name, so `corrupt` gives the same text for both actions. A new cause needs an entry for both
 * kinds or a case here, or the lookup does not compile.
 */
function failureText(action: Action, kind: MediaKind, cause: MediaFailureCause) {
  switch (cause) {
    case 'sharingUnavailable':
      return 'jobDetail.sharingUnavailable';
    case 'httpError':
    case 'handoffFailed':
    case 'unknown':
      return FAILURES[kind][action];
    default:
      return FAILURES[kind][cause];
  }
}

/** What the user or his network can mend. */
const EXPECTED: ReadonlySet<MediaFailureCause> = new Set(['notStaged', 'offline', 'printerUnreachable']);

interface MediaFailure {
  action: Action;
  kind: MediaKind;
  phase: 'resolve' | 'run';
  cause: MediaFailureCause;
  transport: string;
  error: unknown;
  elapsedMs: number;
}

function reportMediaFailure({ action, kind, phase, cause, transport, error, elapsedMs }: MediaFailure): void {
  mediaLog.warn(`${action} ${kind} failed in ${phase} (${cause}) after ${elapsedMs}ms`, error);
  // A refused permission is the user's choice, so it leaves a breadcrumb for later reports but
  // makes no report itself.
  if (cause === 'permission') {
    const message = `${action} ${kind} failed: ${cause}`;
    Sentry.addBreadcrumb({ category: 'media', message, data: { phase, transport, elapsedMs }, level: 'error' });
    return;
  }
  // Free disk space joins the context only for a failed write; spreading `false` adds nothing. The
  // fingerprint leaves out the kind, so a picture and a film that fail to save for the same cause
  // share one.
  reportUserFacingFailure({
    area: 'media',
    op: action,
    cause,
    error,
    level: EXPECTED.has(cause) ? 'warning' : 'error',
    surface: 'toast',
    tags: {
      'media.action': action,
      'media.kind': kind,
      'media.phase': phase,
      'media.cause': cause,
      'media.transport': transport,
    },
    context: { kind, phase, transport, elapsed_ms: elapsedMs, ...(cause === 'writeFailed' && diskSpace()) },
    fingerprint: ['media', action, cause],
  });
}
