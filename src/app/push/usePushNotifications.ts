import { useEffect } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { getDashboardSerialOnScreen } from '../../notifications/dashboardOnScreen';
import { keepPushesComing } from '../../notifications/pushRegistration';
import { afterFirstPicture } from '../../platform/firstPicture';
import { push } from '../../platform/push';
import type { PushMessage } from '../../platform/pushTypes';
import { queryClient } from '../../session/queryClient';
import { EVENTS_KEY } from '../../skyhub/events';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { pushLog } from '../../telemetry/appLog';
import { useToast } from '../../ui/toast/toast';
import { useLatest } from '../../ui/useLatest';
import { openDeepLink, setLinkScreenLoadTrigger } from '../links/deepLinks';
import { resolveDeepLink } from '../links/resolveDeepLink';
import { notificationTapUrl, printerLink, type PushPayload } from './pushTarget';

let lastTap: string | null = null;

/** Registers the phone for the user's pushes, opens what a tapped one is about, and shows those that come meanwhile. */
export function usePushNotifications(): void {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const show = useLatest(({ title, body, data }: PushMessage) => {
    // it stands in the list, too, and counts as unread
    void queryClient.invalidateQueries({ queryKey: EVENTS_KEY });
    const serial = getDashboardSerialOnScreen();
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
  if (key === lastTap) return;
  lastTap = key;
  openPush(data, 'system');
}

function openPush(payload: PushPayload, trigger: 'system' | 'toast'): void {
  const link = notificationTapUrl(payload);
  if (payload.url && payload.url !== link) pushLog.log(`tap → ${String(payload.url)} invalid, opening Notifications`);
  setLinkScreenLoadTrigger(link, 'push');
  trackEvent(AnalyticsEvent.PushNotificationOpened, {
    trigger,
    type: typeof payload.type === 'string' ? payload.type : null,
    screen: resolveDeepLink(link)?.screen ?? null,
  });
  const isOpen = openDeepLink(link);
  pushLog.log(`tap → ${link}${isOpen ? '' : ' (buffered)'}`);
}
