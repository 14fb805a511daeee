/*
 * Connects incoming pushes to the cached lists, the toasts and the links of the app. Once the
 * first picture is there, the hook listens: a push that arrives refreshes the lists and shows a
 * toast, a tapped one refreshes them and opens its link. Pressing the toast ends in the same
 * opening function as the tap, which tells the two apart by the trigger it reports. The key of the
 * last tap belongs to the module, so it outlives a remount.
 */
import type { InvalidateOptions } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { getDashboardSerialOnScreen } from '../../notifications/dashboardOnScreen';
import { keepPushesComing } from '../../notifications/pushRegistration';
import { afterFirstPicture } from '../../platform/firstPicture';
import { push } from '../../platform/push';
import type { PushMessage } from '../../platform/pushTypes';
import { queryClient } from '../../session/queryClient';
import { EVENTS_KEY } from '../../skyhub/events';
import { GROUPS_KEY } from '../../skyhub/groups';
import { INVITES_KEY } from '../../skyhub/invites';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { pushLog } from '../../telemetry/appLog';
import { useToast } from '../../ui/toast/toast';
import { useLatest } from '../../ui/useLatest';
import { openDeepLink, setLinkScreenLoadTrigger } from '../links/deepLinks';
import { resolveDeepLink } from '../links/resolveDeepLink';
import { isAboutGroups, notificationTapUrl, printerLink, type PushPayload } from './pushTarget';

let lastTap: string | null = null;

/** Registers the phone for the user's pushes, opens what a tapped one is about, and shows those that come meanwhile. */
export function usePushNotifications(): void {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const show = useLatest(({ title, body, data }: PushMessage) => {
    refresh(data);
    const serial = getDashboardSerialOnScreen();
    // A toast about the printer whose dashboard is already open gets no press action, as it would
    // lead to where the user is.
    const isOnScreen = serial !== null && notificationTapUrl(data) === printerLink(serial);
    showToast({
      ...(title && body ? { title, message: body } : { message: title || body || t('notifications.title') }),
      ...(!isOnScreen && { onPress: () => openPush(data, 'toast') }),
    });
  });

  useEffect(() => {
    let stops: (() => void)[] = [];
    let hasEnded = false;
    afterFirstPicture(() => {
      // The first picture may come after the unmount. By then the cleanup has gone through an
      // empty list, and nobody would stop what is registered here.
      if (hasEnded) return;
      stops = [push.listen({ onTap: openTapped, onReceived: (message) => show.current(message) }), keepPushesComing()];
    });
    return () => {
      hasEnded = true;
      stops.forEach((stop) => stop());
    };
  }, [show]);
}

/** The phone may tell of one tap twice. */
function openTapped({ key, data }: PushMessage): void {
  // This stands before the refresh and the tracking, so a repeated tap is neither counted nor
  // opened again.
  if (key === lastTap) return;
  lastTap = key;
  // older than the tap, it is in every answer that is under way
  refresh(data, { cancelRefetch: false });
  openPush(data, 'system');
}

/** What a push tells stands in the list, too, and counts as unread. */
function refresh(payload: PushPayload, options?: InvalidateOptions): void {
  // Without `exact`, this reaches every query whose key begins with this one; the group lists
  // below are matched by their whole key.
  void queryClient.invalidateQueries({ queryKey: EVENTS_KEY }, options);
  if (!isAboutGroups(payload)) return;
  for (const queryKey of [INVITES_KEY, GROUPS_KEY, PRINTERS_KEY]) {
    void queryClient.invalidateQueries({ queryKey, exact: true }, options);
  }
}

function openPush(payload: PushPayload, trigger: 'system' | 'toast'): void {
  const link = notificationTapUrl(payload);
  if (payload.url && payload.url !== link) pushLog.log(`tap → ${String(payload.url)} invalid, opening Notifications`);
  // Set before the link opens, so that a screen that loads at once already finds its trigger.
  setLinkScreenLoadTrigger(link, 'push');
  trackEvent(AnalyticsEvent.PushNotificationOpened, {
    trigger,
    type: typeof payload.type === 'string' ? payload.type : null,
    screen: resolveDeepLink(link)?.screen ?? null,
  });
  const isOpen = openDeepLink(link);
  pushLog.log(`tap → ${link}${isOpen ? '' : ' (buffered)'}`);
}
