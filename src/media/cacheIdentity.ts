import { tryParseUrl } from '../lib/tryParseUrl';
import type { MediaId } from './assetCache';
import { hashText } from './hashText';

/** They change with every signing of one and the same address. */
const SIGNING_PARAMETERS: ReadonlySet<string> = new Set([
  'awsaccesskeyid',
  'signature',
  'expires',
  'x-amz-algorithm',
  'x-amz-credential',
  'x-amz-date',
  'x-amz-expires',
  'x-amz-signedheaders',
  'x-amz-signature',
  'x-amz-security-token',
  'response-content-disposition',
]);

/** What stays the same of an address however often it is signed. */
export function cacheIdentity(url: string): string {
  const parsed = tryParseUrl(url);
  if (!parsed) return url.split('?')[0] ?? url;
  const parameters: string[] = [];
  parsed.searchParams.forEach((value, name) => {
    if (!SIGNING_PARAMETERS.has(name.toLowerCase())) parameters.push(`${name}=${value}`);
  });
  const query = parameters.sort().join('&');
  return `${parsed.origin}${parsed.pathname}${query && `?${query}`}`;
}

export function remoteMediaId(url: string): MediaId {
  const identity = cacheIdentity(url);
  return { key: `img_${hashText(identity)}`, identity, extension: extForUrl(url) };
}

export function isRemoteUrl(uri: string): boolean {
  return /^https?:\/\//i.test(uri);
}

function extForUrl(url: string): string {
  const path = url.split(/[?#]/)[0] ?? '';
  return /\.([a-z0-9]{1,5})$/i.exec(path)?.[1]?.toLowerCase() ?? 'img';
}
