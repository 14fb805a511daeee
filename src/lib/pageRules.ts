import { BUG_REPORT_FORM_URL, DEEP_LINK_WEB_ORIGIN } from '../config';
import { isVelmarinWebUrl } from './isVelmarinWebUrl';
import { tryParseUrl } from './tryParseUrl';

/** What can belong to a page without an address of its own. */
const INNER_SCHEMES = ['about:', 'blob:', 'data:'];
/** The system opens the app for the first one, and whatever an intent names. */
const OWN_SCHEMES = ['velmarin-mobile:', 'intent:'];

const originOf = (url: string) => tryParseUrl(url)?.origin;

/**
 * Where an address leads that a page inside the app asks for: the maker's pages and the bug report stay inside, `web` is
 * for the phone's browser, `app` for the mail client and the like. `nowhere` is a link that would open this app again, and
 * act there as if the user had chosen it.
 */
export function placeOf(url: string): 'inside' | 'web' | 'app' | 'nowhere' {
  const { protocol, origin } = tryParseUrl(url) ?? {};
  if (protocol === undefined || OWN_SCHEMES.includes(protocol)) return 'nowhere';
  if (INNER_SCHEMES.includes(protocol)) return 'inside';
  if (protocol !== 'http:' && protocol !== 'https:') return 'app';
  if (isVelmarinWebUrl(url) || origin === originOf(BUG_REPORT_FORM_URL)) return 'inside';
  return origin === originOf(DEEP_LINK_WEB_ORIGIN) ? 'nowhere' : 'web';
}
