import { DEEP_LINK_WEB_ORIGIN } from '../../config';
import { isVelmarinWebUrl } from '../../lib/isVelmarinWebUrl';
import { tryParseUrl } from '../../lib/tryParseUrl';
import { PAGE_ORIGIN } from '../../platform/address';
import { type LinkQuery, listScreens, type ScreenRoute } from '../navigation/route';
import { type PrintersStackRoutes, type RouteName, ROUTES } from '../navigation/routes';

interface LinkTarget {
  screen: RouteName;
  /** The route inside the screen, when that is a navigator itself. */
  nested?: string;
  readLink: NonNullable<ScreenRoute['readLink']>;
}

interface ParsedLink extends LinkTarget {
  query: LinkQuery;
}

export interface ResolvedDeepLink {
  screen: RouteName;
  params?: PrintersStackRoutes[RouteName];
}

const LINK_TARGETS = new Map<string, LinkTarget>(
  listScreens(ROUTES).flatMap(({ name, holder, route: { path, linkPaths = [], readLink } }) => {
    if (!readLink) return [];
    const target = { screen: (holder ?? name) as RouteName, nested: holder && name, readLink };
    return [path, ...linkPaths].map((key) => [key, target] as const);
  }),
);

/** What links may have after the host of the maker's site. */
export const LINK_PATHS = [...LINK_TARGETS.keys()];

const WEB_ORIGINS = [PAGE_ORIGIN, tryParseUrl(DEEP_LINK_WEB_ORIGIN)?.origin];

export function parseDeepLink(link: string): ParsedLink | null {
  const url = tryParseUrl(link);
  if (!url) return null;
  const isWebLink = /^https?:$/.test(url.protocol);
  // anybody's site may have pages of the same names
  if (isWebLink && !WEB_ORIGINS.includes(url.origin) && !isVelmarinWebUrl(link)) return null;
  // In a link of the app's own scheme the path begins where a web link has its host.
  const target = LINK_TARGETS.get(`${isWebLink ? '' : url.host}${url.pathname}`.replace(/^\/+|\/+$/g, ''));
  // Of a parameter that is given twice the first counts, so it comes last.
  return target ? { ...target, query: Object.fromEntries([...url.searchParams].reverse()) } : null;
}

export function resolveDeepLink(link: string): ResolvedDeepLink | null {
  const parsed = parseDeepLink(link);
  const params = parsed?.readLink(parsed.query);
  if (!parsed || params === null) return null;
  const { screen, nested } = parsed;
  const given = nested ? { screen: nested, ...(params && { params }) } : params;
  return { screen, ...(given && { params: given as PrintersStackRoutes[RouteName] }) };
}
