/*
 * Loads the user's own profile through react-query and sends changes of its choices to the server.
 * Query and update share one cache key, whose first part is also the request's address, so a
 * change that the server accepted lands in the entry that useUserProfile reads, without a second
 * load.
 */
import { type QueryClient, type QueryFunctionContext, useQuery } from '@tanstack/react-query';

import { flag, needed, record, text, textId, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';

/** Pushes about print jobs come only for the user's own prints. */
const choices = { only_user_notifications: flag };
const readChoices = record(choices);

export const readUserProfile = record({ user: needed(record({ id: needed(textId), username: text })), ...choices });

export type SkyhubUserProfile = ValueOf<typeof readUserProfile>;

export const USER_PROFILE_KEY = ['/skyhub/v1/my/userprofile/'] as const;

export const userProfileQuery = {
  queryKey: USER_PROFILE_KEY,
  queryFn: ({ signal }: QueryFunctionContext) => readRest({ url: USER_PROFILE_KEY[0], signal }, readUserProfile),
  retry: 1,
  staleTime: 300_000,
  refetchOnWindowFocus: false,
};

export function useUserProfile() {
  return useQuery(userProfileQuery);
}

export async function updateUserProfile(queryClient: QueryClient, data: ValueOf<typeof readChoices>): Promise<void> {
  const reply = await readRest({ method: 'PATCH', url: USER_PROFILE_KEY[0], data }, readChoices);
  // a load that is under way may tell what was before
  await queryClient.cancelQueries({ queryKey: USER_PROFILE_KEY });
  // With no profile loaded yet nothing is cached, since the choices alone would lack the required
  // user. The reply is spread last and wins over what was asked for.
  queryClient.setQueryData<SkyhubUserProfile>(USER_PROFILE_KEY, (known) => known && { ...known, ...data, ...reply });
}
