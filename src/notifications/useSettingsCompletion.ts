import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useRef } from 'react';

import { usePrinters } from '../printer/choice/printersQuery';
import { notificationSettingsQuery, settingsCompletion } from '../skyhub/notificationSettings';
import { userProfileQuery } from '../skyhub/userProfile';

/** Completes the notification settings for a screen that needs them, and again with each change of the user's printers. */
export function useSettingsCompletion() {
  const { isLoading } = usePrinters();
  return useQuery({ ...settingsCompletion(useSerials() ?? ''), enabled: !isLoading });
}

/** For a screen that leads to the settings: they are there when the user opens them. */
export function usePrefetchNotificationSettings(): void {
  const client = useQueryClient();
  const { isSuccess } = useSettingsCompletion();
  useEffect(() => {
    void client.prefetchQuery(userProfileQuery);
    if (isSuccess) void client.prefetchQuery(notificationSettingsQuery);
  }, [client, isSuccess]);
}

/** A printer that comes while the user is elsewhere in the app tells him at once what he wants to hear, and no more. */
export function useSettingsOfNewPrinters(): void {
  const client = useQueryClient();
  const serials = useSerials();
  const known = useRef(serials);
  useEffect(() => {
    const isChange = known.current !== undefined && known.current !== serials;
    known.current = serials;
    if (isChange && serials !== undefined) void client.prefetchQuery(settingsCompletion(serials));
  }, [client, serials]);
}

function useSerials(): string | undefined {
  const { data } = usePrinters();
  return useMemo(
    () =>
      data
        ?.map(({ serial }) => serial)
        .sort()
        .join(' '),
    [data],
  );
}
