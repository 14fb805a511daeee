import { MAKER_WEB_DOMAIN } from '../../config';
import type { PairingRoutes, PrintersStackRoutes, RouteName } from '../navigation/routes';

export interface ParsedLink {
  screen: RouteName;
  nested?: keyof PairingRoutes;
  params?: Record<string, string>;
}

export interface ResolvedDeepLink {
  screen: RouteName;
  params?: PrintersStackRoutes[RouteName];
}

const LINK_TARGETS: Record<string, Pick<ParsedLink, 'screen' | 'nested'>> = {
  printer: { screen: 'Home' },
  home: { screen: 'Home' },
  notifications: { screen: 'Notifications' },
  'notification-settings': { screen: 'NotificationSettings' },
  appearance: { screen: 'Appearance' },
  profile: { screen: 'Profile' },
  printers: { screen: 'ManagePrinters' },
  timelapses: { screen: 'Timelapses' },
  pair: { screen: 'QRPairing', nested: 'QRPairingScan' },
  'pair/manual': { screen: 'QRPairing', nested: 'ManualCodeEntry' },
  setup: { screen: 'QRPairing', nested: 'ManualCodeEntry' },
  'app-setup': { screen: 'QRPairing', nested: 'ManualCodeEntry' },
  browser: { screen: 'InternalBrowser' },
  print: { screen: 'PrintDetail' },
};

export function parseDeepLink(link: string): ParsedLink | null {
  const url = tryParseUrl(link);
  if (!url) return null;
  const isWebLink = /^https?:$/.test(url.protocol);
  // In a link of the app's own scheme the path begins where a web link has its host.
  const key = `${isWebLink ? '' : url.host}${url.pathname}`.replace(/^\/+|\/+$/g, '');
  if (!Object.hasOwn(LINK_TARGETS, key)) return null;
  const names = [...new Set(url.searchParams.keys())];
  const params = Object.fromEntries(names.map((name) => [name, url.searchParams.get(name) ?? '']));
  return { ...LINK_TARGETS[key]!, ...(names.length > 0 && { params }) };
}

function tryParseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null; // whatever it is, it leads nowhere
  }
}

export function resolveDeepLink(link: string): ResolvedDeepLink | null {
  const parsed = parseDeepLink(link);
  if (!parsed) return null;
  const { screen, nested, params: query = {} } = parsed;
  switch (screen) {
    case 'PrintDetail':
      return withParams(screen, printDetailParams(query));
    case 'InternalBrowser':
      return withParams(screen, browserParams(query));
    case 'Home':
      return { screen, ...pickFilled(query, ['serial', 'pairPrinterSerial']) };
    case 'QRPairing':
      return { screen, params: pairingParams(nested!, query.code) };
    default:
      return { screen };
  }
}

function withParams<Name extends RouteName>(
  screen: Name,
  params: PrintersStackRoutes[Name] | null,
): ResolvedDeepLink | null {
  return params && { screen, params };
}

function printDetailParams(query: Record<string, string>): PrintersStackRoutes['PrintDetail'] | null {
  const { source, jobGuid, serial, printRunGuid } = query;
  if (source === 'nats' && jobGuid && serial) {
    return { source, jobGuid, serial, ...(printRunGuid && { printRunGuid }) };
  }
  if (source === 'skyhub' && printRunGuid) return { source, printRunGuid };
  return null;
}

/** A page off the maker's domain is shown under its host: whoever sent the link does not choose the title it bears. */
function browserParams({ url, title }: Record<string, string>): PrintersStackRoutes['InternalBrowser'] | null {
  const host = webHost(url);
  if (!url || !host) return null;
  if (!isMakerHost(host)) return { url, title: host };
  return { url, ...(title !== undefined && { title }) };
}

function webHost(url: string | undefined): string | null {
  return (url && /^https?:\/\//i.test(url) && tryParseUrl(url)?.host) || null;
}

function isMakerHost(host: string): boolean {
  return MAKER_WEB_DOMAIN !== '' && (host === MAKER_WEB_DOMAIN || host.endsWith(`.${MAKER_WEB_DOMAIN}`));
}

function pickFilled(query: Record<string, string>, names: string[]): { params?: Record<string, string> } {
  const filled = names.flatMap((name) => (query[name] ? [[name, query[name]] as const] : []));
  return filled.length > 0 ? { params: Object.fromEntries(filled) } : {};
}

function pairingParams(nested: keyof PairingRoutes, code = ''): PrintersStackRoutes['QRPairing'] {
  const initialCode = code.toUpperCase();
  if (nested === 'ManualCodeEntry' && /^[A-Z0-9]{4}$/.test(initialCode)) {
    return { screen: nested, params: { initialCode } };
  }
  return { screen: nested };
}
