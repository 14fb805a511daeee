import type { Cookie, CookieManager } from './cookiesTypes';
import { type Device, device } from './device';

/** The cookies of the app's web views; `null` in an app that was built without the native module. */
export const cookieManager: CookieManager | null = device && createCookieManager(device);

function createCookieManager({ setCookie, clearCookies }: Device): CookieManager {
  return {
    async set(url, cookie) {
      if (!(await setCookie(url, headerText(cookie)))) {
        throw new Error('The cookie was refused');
      }
    },
    async clearAll() {
      await clearCookies();
    },
  };
}

function headerText({ name, value, path, secure }: Cookie): string {
  if (/[\s;,]/.test(`${name}${value}${path}`)) {
    throw new Error('A cookie cannot hold blanks, commas and semicolons');
  }
  return `${name}=${value}; Path=${path}${secure ? '; Secure' : ''}`;
}
