import { type QueryClient, type QueryFunctionContext, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { id, mainList, needed, number, record, text, type ValueOf, wholeRecord } from '../lib/shapes';
import { readRest } from '../session/readRest';
import { sendRest } from '../session/restClient';
import { userProfileQuery } from './userProfile';

/** Whether the user gets pushes of one type about one printer. The service wants all that it sent back. */
const setting = wholeRecord({
  id,
  /** Serial. */
  printer: text,
  type: needed(text),
  /** 0 is off. */
  push_notification_level: number,
});

export const readNotificationSettings = mainList(setting);

export type SkyhubNotificationSetting = ValueOf<typeof setting>;

export const NOTIFICATION_SETTINGS_KEY = ['/skyhub/v1/my/notifications/'] as const;

const settingsQuery = {
  queryKey: NOTIFICATION_SETTINGS_KEY,
  queryFn: ({ signal }: QueryFunctionContext) =>
    readRest({ url: NOTIFICATION_SETTINGS_KEY[0], signal }, readNotificationSettings),
  retry: 1,
  staleTime: 300_000,
  refetchOnWindowFocus: false,
};

export function useNotificationSettings() {
  const query = useQuery(settingsQuery);
  useCompleteSettings(query.dataUpdatedAt);
  return query;
}

/** For a screen that leads to the settings: they are there when the user opens them. */
export function usePrefetchNotificationSettings(): void {
  useCompleteSettings();
  const queryClient = useQueryClient();
  useEffect(() => {
    void queryClient.prefetchQuery(settingsQuery);
    void queryClient.prefetchQuery(userProfileQuery);
  }, [queryClient]);
}

/** Whether the service has been asked, in this session, to add the settings that a new printer lacks. */
let isSeeded = false;

export function resetNotificationSeed(): void {
  isSeeded = false;
}

const readSeeded = record({ created_count: number });

/** Where the service has not heard it, it is asked again with each new `occasion`. */
function useCompleteSettings(occasion = 0): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    if (isSeeded) return;
    isSeeded = true;
    readRest({ method: 'POST', url: `${NOTIFICATION_SETTINGS_KEY[0]}check-and-fix/` }, readSeeded).then(
      async ({ created_count: created }) => {
        if (!created) return;
        // a first load that is still under way knows nothing of them, and would not be repeated
        await queryClient.cancelQueries({ queryKey: NOTIFICATION_SETTINGS_KEY });
        await queryClient.invalidateQueries({ queryKey: NOTIFICATION_SETTINGS_KEY });
      },
      resetNotificationSeed,
    );
  }, [occasion, queryClient]);
}

/** An older row has no id of its own. */
const identityOf = ({ id: own, printer, type }: SkyhubNotificationSetting) => own ?? `${printer}:${type}`;

export async function saveNotificationSettings(
  queryClient: QueryClient,
  rows: readonly SkyhubNotificationSetting[],
): Promise<void> {
  await sendRest({ method: 'POST', url: NOTIFICATION_SETTINGS_KEY[0], data: { data: rows } });
  const levels = new Map(rows.map((row) => [identityOf(row), row.push_notification_level]));
  queryClient.setQueryData<SkyhubNotificationSetting[]>(NOTIFICATION_SETTINGS_KEY, (known) =>
    known?.map((row) =>
      levels.has(identityOf(row)) ? { ...row, push_notification_level: levels.get(identityOf(row)) } : row,
    ),
  );
}
