import { type QueryFunctionContext, useQuery } from '@tanstack/react-query';

import { customInstance } from '../session/restClient';

export interface SkyhubUserProfile {
  user?: { id: number | string; username: string } | null;
  /** Pushes about print jobs come only for the user's own prints. */
  only_user_notifications?: boolean | null;
}

export const USER_PROFILE_KEY = ['/skyhub/v1/my/userprofile/'] as const;

export const userProfileQuery = {
  queryKey: USER_PROFILE_KEY,
  queryFn: async ({ signal }: QueryFunctionContext) => {
    const url = USER_PROFILE_KEY[0];
    const profile = await customInstance<SkyhubUserProfile | string | null>({ url, method: 'GET', signal });
    // As with lists: the sign-in page of a hotel network is no profile.
    if (profile === null || typeof profile !== 'object') throw new Error('The reply holds no profile');
    return profile;
  },
  retry: 1,
  staleTime: 300_000,
  refetchOnWindowFocus: false,
};

export function useUserProfile() {
  return useQuery(userProfileQuery);
}
