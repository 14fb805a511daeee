import { MAKER_WEB_DOMAIN } from '../config';
import { tryParseUrl } from './tryParseUrl';

/** Whether the address is a page of the maker's own, which may know who the user is. */
export function isVelmarinWebUrl(url: string): boolean {
  const { protocol, hostname } = tryParseUrl(url) ?? {};
  if (MAKER_WEB_DOMAIN === '' || protocol !== 'https:' || !hostname) return false;
  // the phone's parser leaves letters of other alphabets in, and a web view may read some of them as a slash
  if (!/^[a-z0-9.-]+$/.test(hostname)) return false;
  return hostname === MAKER_WEB_DOMAIN || hostname.endsWith(`.${MAKER_WEB_DOMAIN}`);
}
