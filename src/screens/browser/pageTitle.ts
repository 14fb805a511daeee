import { isVelmarinWebUrl } from '../../lib/isVelmarinWebUrl';
import { tryParseUrl } from '../../lib/tryParseUrl';

/**
 * What stands over the page in sight: the title under which it was opened, as long as it is still the site that was meant,
 * else its host, with lookalike letters of other alphabets spelled out.
 */
export function pageTitle(opened: { url: string; title?: string }, inSight: string): string {
  const host = hostOf(inSight);
  if (opened.title && (host === hostOf(opened.url) || isVelmarinWebUrl(inSight))) return opened.title;
  return host;
}

function hostOf(url: string): string {
  return (tryParseUrl(url)?.host ?? '').replace(/[^\x20-\x7e]+/g, encodeURIComponent);
}
