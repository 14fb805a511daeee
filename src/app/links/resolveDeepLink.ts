import { parse } from 'expo-linking';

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
  const { scheme, hostname, path, queryParams } = parse(link);
  const isWebLink = scheme === 'http' || scheme === 'https';
  const pathText = isWebLink ? path : [hostname, path].filter(Boolean).join('/');
  const key = pathText?.replace(/^\/+|\/+$/g, '');
  if (!key || !Object.hasOwn(LINK_TARGETS, key)) return null;
  const params = Object.entries(queryParams ?? {}).flatMap(([name, value]) => {
    const first = Array.isArray(value) ? value[0] : value;
    return first === undefined ? [] : [[name, first] as const];
  });
  return { ...LINK_TARGETS[key]!, ...(params.length > 0 && { params: Object.fromEntries(params) }) };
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
  if (!url || !/^https?:\/\//i.test(url)) return null;
  try {
    return new URL(url).host;
  } catch {
    return null; // no address, no page
  }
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
