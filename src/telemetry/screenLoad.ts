import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';

import { getRequestEntries, subscribeRequestLog } from './requestLog';
import { AnalyticsEvent, trackEvent } from './analytics';
import {
  hasPhaseRequestInFlight,
  lastPhaseRequestEnd,
  lastPhaseRequestStart,
  type PhaseTable,
  type RequestMatcher,
  summarisePhases,
} from './requestPhases';

/** A ready screen counts as loaded when the request log has been quiet for so long. */
const SCREEN_LOAD_SETTLE_MS = 300;
const SCREEN_LOAD_TIMEOUT_MS = 60_000;
/** How long a trigger waits for its screen, once the app itself has started. */
const NEXT_TRIGGER_TTL_MS = 10_000;

/** What led to the screen. */
type ScreenLoadTrigger = 'cold_start' | 'login' | 'link' | 'push' | 'printer_switch' | 'navigation' | 'revisit';

type ScreenLoadOutcome = 'ready' | 'empty' | 'failed' | 'timeout' | 'abandoned' | 'backgrounded';

export interface ScreenLoadContext {
  serial?: string | null;
  printerType?: string | null;
  firmwareVersion?: string | null;
}

/** What a screen says about itself on every render. */
export interface ScreenLoadOptions {
  /** It is on screen and is to be measured. */
  active: boolean;
  /** It has what it needs to show its content. */
  ready: boolean;
  /** Its content is an empty list or an empty state. */
  empty?: boolean;
  /** It shows a failure. The first reason ends the load. */
  failReason?: string | null;
  /** It already shows content, ready or not. */
  cachedContent: boolean;
  /** The requests that feed it. */
  phases: PhaseTable;
  context?: ScreenLoadContext;
}

interface ScreenLoad {
  readonly screen: string;
  readonly trigger: ScreenLoadTrigger;
  readonly startedAt: number;
  cachedContentAt: number | null;
  dataReadyAt: number | null;
  ended: boolean;
  phases: PhaseTable;
  context: ScreenLoadContext;
  empty: boolean;
  /** Present while the load waits to settle. */
  stopSettle: (() => void) | null;
  timeout: ReturnType<typeof setTimeout> | null;
}

interface NextTrigger {
  trigger: ScreenLoadTrigger;
  /** `null` means any screen. */
  screens: readonly string[] | null;
  setAt: number;
}

interface PendingJourney {
  event: typeof AnalyticsEvent.AppStarted | typeof AnalyticsEvent.LoginCompleted;
  startedAt: number;
}

export const PRINTERS_REQUEST: RequestMatcher = { kind: 'rest', key: '/skyhub/v1/my/printers/', exact: true };
export const GROUPS_REQUEST: RequestMatcher = { kind: 'rest', key: '/skyhub/v1/my/groups/' };

const JOURNEY_PHASES: PhaseTable = {
  session: { kind: 'storage', key: 'session' },
  token: { kind: 'rest', key: '/authentication/api/token/' },
  user: { kind: 'rest', key: '/skyhub/v1/my/user/' },
  printers: PRINTERS_REQUEST,
  broker_auth: { kind: 'broker_auth' },
  broker_connect: { kind: 'broker_connect' },
  subscribe: { kind: 'subscribe' },
  broadcasts: { kind: 'broadcast' },
  hero_media: { kind: ['asset', 'media'] },
};

/** Set by the entry point as its very first action. */
const { __tavoMobileJsStart: processStartedAt = Date.now() } = globalThis as { __tavoMobileJsStart?: number };

let journeys: PendingJourney[] = [{ event: AnalyticsEvent.AppStarted, startedAt: processStartedAt }];
/** Goes to the first load that opens. */
let pendingTrigger: ScreenLoadTrigger | null = 'cold_start';
let nextTrigger: NextTrigger | null = null;

/**
 * Measures how long the screen takes to show its content: once each time it comes on screen under this name. It never
 * causes a render.
 */
export function useScreenLoad(name: string, options: ScreenLoadOptions): void {
  const current = useRef<ScreenLoad | null>(null);
  const openedNames = useRef<readonly string[]>([]);

  useEffect(() => {
    if (!options.active || (current.current && current.current.screen !== name)) {
      finishCurrent(current, 'abandoned');
    }
    if (!options.active) {
      return;
    }
    if (!current.current) {
      const visited = openedNames.current.includes(name);
      current.current = openScreenLoad(name, visited ? 'revisit' : 'navigation');
      if (!visited) {
        openedNames.current = [...openedNames.current, name];
      }
    }
    updateScreenLoad(current.current, options);
  });

  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => {
      // A load that has ended stays: the screen has been measured for this visit.
      if (state === 'background' && current.current?.ended === false) {
        finishCurrent(current, 'backgrounded');
      }
    });
    return () => {
      subscription.remove();
      finishCurrent(current, 'abandoned');
    };
  }, []);
}

function finishCurrent(current: { current: ScreenLoad | null }, outcome: ScreenLoadOutcome): void {
  if (current.current) {
    finishScreenLoad(current.current, outcome);
    current.current = null;
  }
}

/** Says what will have led to the next load of one of these screens. */
export function setNextScreenLoadTrigger(trigger: ScreenLoadTrigger, screens: readonly string[] | null = null): void {
  nextTrigger = { trigger, screens, setAt: Date.now() };
}

export function openScreenLoad(screen: string, fallbackTrigger: ScreenLoadTrigger, at = Date.now()): ScreenLoad {
  const load: ScreenLoad = {
    screen,
    trigger: takeTrigger(screen, at) ?? fallbackTrigger,
    startedAt: at,
    cachedContentAt: null,
    dataReadyAt: null,
    ended: false,
    phases: {},
    context: {},
    empty: false,
    stopSettle: null,
    timeout: null,
  };
  load.timeout = setTimeout(() => finishScreenLoad(load, 'timeout'), SCREEN_LOAD_TIMEOUT_MS);
  return load;
}

export function updateScreenLoad(load: ScreenLoad, options: ScreenLoadOptions, at = Date.now()): void {
  if (load.ended) {
    return;
  }
  load.phases = options.phases;
  load.context = options.context ?? load.context;
  load.empty = options.empty ?? false;
  if (options.cachedContent) {
    load.cachedContentAt ??= at;
  }
  if (options.failReason !== null && options.failReason !== undefined) {
    finishScreenLoad(load, 'failed', options.failReason, at);
  } else if (options.ready) {
    load.dataReadyAt ??= at;
    load.stopSettle ??= finishWhenSettled(load);
  } else if (load.stopSettle) {
    load.stopSettle();
    load.stopSettle = null;
    load.dataReadyAt = null;
  }
}

/** Sends the load's one event; whatever else tries to end it later does nothing. */
export function finishScreenLoad(
  load: ScreenLoad,
  outcome: ScreenLoadOutcome,
  failReason: string | null = null,
  at = Date.now(),
): void {
  if (load.ended) {
    return;
  }
  load.ended = true;
  load.stopSettle?.();
  load.stopSettle = null;
  clearTimeout(load.timeout ?? undefined);

  const { screen, trigger, startedAt, cachedContentAt, phases, context } = load;
  trackEvent(AnalyticsEvent.ScreenLoaded, {
    screen,
    trigger,
    outcome,
    fail_reason: failReason,
    duration_ms: at - startedAt,
    cached_content_ms: cachedContentAt === null ? null : cachedContentAt - startedAt,
    serial: context.serial ?? null,
    printer_type: context.printerType ?? null,
    firmware_version: context.firmwareVersion ?? null,
    ...summarisePhases(getRequestEntries(), phases, startedAt, at),
  });
  finishJourneys(screen, outcome, at);
}

/** The way from the press on log in to the first screen that has loaded. */
export function startLoginJourney(): void {
  removeLoginJourney();
  journeys.push({ event: AnalyticsEvent.LoginCompleted, startedAt: Date.now() });
  pendingTrigger = 'login';
}

export function cancelLoginJourney(): void {
  removeLoginJourney();
  if (pendingTrigger === 'login') {
    pendingTrigger = null;
  }
}

/**
 * Ends the way that led here, be it from the start of the app or from the login. `landing` names the screen that has
 * loaded, or the state in which the app stopped before one.
 */
export function finishJourneys(landing: string, outcome: ScreenLoadOutcome, at = Date.now()): void {
  if (journeys.length === 0) {
    return;
  }
  const finished = journeys;
  journeys = [];
  pendingTrigger = null;
  if (nextTrigger) {
    nextTrigger.setAt = at;
  }
  const entries = getRequestEntries();
  for (const { event, startedAt } of finished) {
    trackEvent(event, {
      landing,
      outcome,
      duration_ms: at - startedAt,
      ...summarisePhases(entries, JOURNEY_PHASES, startedAt, at),
    });
  }
}

function removeLoginJourney(): void {
  journeys = journeys.filter(({ event }) => event !== AnalyticsEvent.LoginCompleted);
}

function takeTrigger(screen: string, at: number): ScreenLoadTrigger | null {
  // While the app still starts, a link waits for its screen however long that takes.
  if (nextTrigger && pendingTrigger === null && at - nextTrigger.setAt > NEXT_TRIGGER_TTL_MS) {
    nextTrigger = null;
  }
  const pending = pendingTrigger;
  pendingTrigger = null;
  if (nextTrigger && (nextTrigger.screens === null || nextTrigger.screens.includes(screen))) {
    const { trigger } = nextTrigger;
    nextTrigger = null;
    return trigger;
  }
  if (nextTrigger && pending !== null) {
    nextTrigger.setAt = at;
  }
  return pending;
}

/** Watches the request log; the returned function ends that. */
function finishWhenSettled(load: ScreenLoad): () => void {
  let quiet: ReturnType<typeof setTimeout> | undefined;

  const check = () => {
    clearTimeout(quiet);
    const entries = getRequestEntries();
    if (load.ended || hasPhaseRequestInFlight(entries, load.phases)) {
      return;
    }
    const lastStart = lastPhaseRequestStart(entries, load.phases);
    quiet = setTimeout(() => finishUnlessBusy(lastStart), SCREEN_LOAD_SETTLE_MS);
  };

  const finishUnlessBusy = (lastStart: number | null) => {
    const entries = getRequestEntries();
    const { phases, startedAt, dataReadyAt, empty } = load;
    if (hasPhaseRequestInFlight(entries, phases) || lastPhaseRequestStart(entries, phases) !== lastStart) {
      // The log was quiet, so the screen has changed its phases: wait for the new ones.
      check();
      return;
    }
    const lastEnd = lastPhaseRequestEnd(entries, phases, startedAt) ?? 0;
    finishScreenLoad(load, empty ? 'empty' : 'ready', null, Math.max(dataReadyAt ?? startedAt, lastEnd));
  };

  const unsubscribe = subscribeRequestLog(check);
  check();
  return () => {
    unsubscribe();
    clearTimeout(quiet);
  };
}
