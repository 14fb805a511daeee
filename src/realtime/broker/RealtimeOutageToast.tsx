import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useSyncExternalStore } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { createListeners } from '../../lib/listeners';
import { tryParseUrl } from '../../lib/tryParseUrl';
import { trackEvent } from '../../telemetry/analytics';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import { useToast } from '../../ui/toast/toast';
import { useNatsBrokerConnection, useNatsBrokerHealth } from './NatsBrokerProvider';
import { computeOutage, type RealtimeOutage } from './realtimeOutage';

/** When the outage began of which the user has heard. */
let heardOf: number | null = null;
const { subscribe, notify } = createListeners();
const getHeardOf = () => heardOf;

function setHeardOf(startedAt: number | null) {
  heardOf = startedAt;
  notify();
}

/** For a screen that tells of the outage itself: a toast would say the same again. */
export function useTellsOfOutage(isTelling: boolean): void {
  const { outageStartedAt } = useNatsBrokerHealth();
  useEffect(() => {
    if (isTelling && outageStartedAt !== null) setHeardOf(outageStartedAt);
  }, [isTelling, outageStartedAt]);
}

function useRealtimeOutage(): RealtimeOutage & { dismiss: () => void } {
  const health = useNatsBrokerHealth();
  const dismissedStart = useSyncExternalStore(subscribe, getHeardOf, getHeardOf);
  const { outageStartedAt } = health;
  const dismiss = useCallback(() => setHeardOf(outageStartedAt), [outageStartedAt]);
  return useMemo(() => ({ ...computeOutage(health, dismissedStart), dismiss }), [health, dismissedStart, dismiss]);
}

/** Tells the user, once per outage, that live data is missing. Draws nothing itself. */
export function RealtimeOutageToast() {
  const outage = useRealtimeOutage();
  useOutageNotice(outage.shouldNotify, outage.dismiss);
  useOutageAnalytics(outage);
  return null;
}

function useOutageNotice(shouldNotify: boolean, dismiss: () => void): void {
  const { t } = useTranslation();
  const { showToast, hideToast } = useToast();
  const shownId = useRef<string | null>(null);
  const onDismiss = useEffectEvent(dismiss);

  useEffect(() => {
    if (shouldNotify && shownId.current === null) {
      shownId.current = showToast({
        variant: 'error',
        message: t('toasts.realtimeUnavailable'),
        duration: 0,
        onDismiss: () => onDismiss(),
      });
    } else if (!shouldNotify && shownId.current !== null) {
      hideToast(shownId.current);
      shownId.current = null;
    }
  }, [shouldNotify, showToast, hideToast, t]);

  const hideShown = useEffectEvent(() => {
    if (shownId.current !== null) hideToast(shownId.current);
  });
  useEffect(() => () => hideShown(), []);
}

type ReportedOutage = Pick<RealtimeOutage, 'kind' | 'attempts'> & { startedAt: number };

function useOutageAnalytics({ isUnavailable, startedAt, kind, attempts, everConnected, isConnected }: RealtimeOutage) {
  const brokerUrl = useNatsBrokerConnection()?.brokerUrl ?? '';
  const reported = useRef<ReportedOutage | null>(null);

  useEffect(() => {
    if (isUnavailable && startedAt !== null) {
      if (reported.current?.startedAt !== startedAt) {
        trackEvent(AnalyticsEvent.RealtimeConnectionLost, {
          kind,
          attempts,
          ms_to_declare: Date.now() - startedAt,
          ever_connected: everConnected,
          broker_host: tryParseUrl(brokerUrl)?.host || null,
        });
      }
      reported.current = { startedAt, kind, attempts };
    } else if (!isUnavailable && reported.current) {
      const last = reported.current;
      reported.current = null;
      if (!isConnected) return;
      trackEvent(AnalyticsEvent.RealtimeConnectionRestored, {
        kind: last.kind,
        attempts: last.attempts,
        outage_ms: Date.now() - last.startedAt,
      });
    }
  }, [isUnavailable, startedAt, kind, attempts, everConnected, isConnected, brokerUrl]);
}
