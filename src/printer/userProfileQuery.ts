/*
 * Fetches the user's profile through TanStack Query, with the key and the options in one shared
 * object.
 */
import { type QueryFunctionContext, useQuery } from '@tanstack/react-query';

import { customInstance } from '../session/restClient';

export interface SkyhubUserProfile {
  user?: { id: number | string; username: string } | null;
  /** Pushes about print jobs come only for the user's own prints. */
  only_user_notifications?: boolean | null;
}

export const USER_PROFILE_KEY = ['/skyhub/v1/my/userprofile/'] as const;

/**
 * The single entry of the key is also the URL of the request. An answer counts as fresh for
 * 300,000 ms, which is five minutes, and the signal lets a cancelled query abort its request.
 */
export const userProfileQuery = {
  queryKey: USER_PROFILE_KEY,
  queryFn: ({ signal }: QueryFunctionContext) =>
    customInstance<SkyhubUserProfile>({ url: USER_PROFILE_KEY[0], method: 'GET', signal }),
  retry: 1,
  staleTime: 300_000,
  refetchOnWindowFocus: false,
};

export function useUserProfile() {
  return useQuery(userProfileQuery);
}
