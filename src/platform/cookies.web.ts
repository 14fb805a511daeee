import type { CookieManager } from './cookiesTypes';

/** A page can neither set nor clear the cookies of other sites, and of its own the app has none. */
export const cookieManager: CookieManager | null = {
  async set() {
    throw new Error('A browser does not let the app set cookies of other sites');
  },
  async clearAll() {
    // Nothing that the app could have set.
  },
};
