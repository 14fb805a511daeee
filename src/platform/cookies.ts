import type { CookieManager } from './cookiesTypes';

// loaded on first use: without its native part the library fails at once
const manager = async () => (await import('@preeternal/react-native-cookie-manager')).default;

/** The cookies of the app's web views. */
export const cookieManager: CookieManager | null = {
  async set(url, cookie) {
    if (!(await (await manager()).set(url, cookie))) throw new Error('The cookie was refused');
  },
  async clearAll() {
    await (await manager()).clearAll();
  },
};
