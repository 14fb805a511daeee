import { errorText } from '../lib/errorText';
import { isVelmarinWebUrl } from '../lib/isVelmarinWebUrl';
import { clearAllCookieStores, setCookie } from './cookies';
import { getAccessToken } from './session';
import { getSessionGeneration } from './sessionGate';

const SESSION_COOKIE = 'vmpc';

/** Lets the maker's site know the signed-in user when the app opens this page of it. Never fails. */
export async function setWebSessionCookie(url: string): Promise<void> {
  if (!isVelmarinWebUrl(url)) return;
  const generation = getSessionGeneration();
  const isOver = () => generation !== getSessionGeneration();
  try {
    const value = await getAccessToken();
    if (isOver()) return;
    await setCookie(new URL(url).origin, { name: SESSION_COOKIE, value, path: '/', secure: true }, true);
    // a sign-out that ran meanwhile may have emptied the cookies before this one was there
    if (isOver()) await clearAllCookieStores();
  } catch (error) {
    console.warn('[webSessionCookie] could not seed web session:', errorText(error));
  }
}
