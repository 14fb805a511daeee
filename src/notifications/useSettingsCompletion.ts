import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';

import { usePrinters } from '../printer/choice/printersQuery';
import {
  NOTIFICATION_SETTINGS_KEY,
  notificationSettingsQuery,
  settingsCompletion,
  type SkyhubNotificationSetting,
} from '../skyhub/notificationSettings';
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

/**
 * A printer that comes while the user is elsewhere in the app tells him at once what he wants to hear, and no more. What
 * the service did not answer is made up for when the app comes back to the front, or at its next start.
 */
export function useSettingsOfNewPrinters(): void {
  const client = useQueryClient();
  const serials = useSerials();
  const [list, setList] = useState<{ serials?: string; isNew: boolean }>({ isNew: false });
  if (list.serials !== serials) {
    const isNew = serials !== undefined && (list.serials !== undefined || lacksSettings(client, serials));
    setList({ serials, isNew });
  }
  useQuery({ ...settingsCompletion(serials ?? ''), enabled: list.isNew, notifyOnChangeProps: [] });
}

/** Whether the phone knows the settings, and none of one of the printers. */
function lacksSettings(client: QueryClient, serials: string): boolean {
  const rows = client.getQueryData<SkyhubNotificationSetting[]>(NOTIFICATION_SETTINGS_KEY);
  const known = new Set(rows?.map(({ printer }) => printer));
  return rows !== undefined && serials.split(' ').some((serial) => serial && !known.has(serial));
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
