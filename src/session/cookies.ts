import { cookieManager } from '../platform/cookies';
import type { Cookie, CookieManager } from '../platform/cookiesTypes';

function manager(): CookieManager {
  if (!cookieManager) {
    throw new Error('This build has no cookie manager');
  }
  return cookieManager;
}

/** Android keeps the cookies of web views in one store, so there is no other one to choose. */
export async function setCookie(url: string, cookie: Cookie, _inWebView?: boolean): Promise<void> {
  await manager().set(url, cookie);
}

export async function clearAllCookieStores(): Promise<void> {
  await manager().clearAll();
}
