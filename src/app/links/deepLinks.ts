import type { LinkingOptions, NavigationState, PartialState, PathConfigMap } from '@react-navigation/native';
import { addEventListener, createURL, getInitialURL } from 'expo-linking';

import { DEEP_LINK_WEB_ORIGIN } from '../../config';
import { trackEvent } from '../../telemetry/analytics';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import { setNextScreenLoadTrigger } from '../../telemetry/screenLoad';
import { uncoverScreens } from '../../ui/popup/screenCovers';
import { navigationRef } from '../navigation/navigationRef';
import type { Routes } from '../navigation/route';
import { type PrintersStackRoutes, type RouteName, ROUTES } from '../navigation/routes';
import { consumePendingDeepLink, peekPendingDeepLink, setPendingDeepLink } from './pendingLinks';
import { parseDeepLink, resolveDeepLink, type ResolvedDeepLink } from './resolveDeepLink';

type Trigger = Parameters<typeof setNextScreenLoadTrigger>[0];

const routeOf = (name: RouteName): Routes[string] => ROUTES[name];

function rootRouteNames(): readonly string[] {
  return (navigationRef.isReady() && navigationRef.getRootState()?.routeNames) || [];
}

function navigateTo({ screen, params }: ResolvedDeepLink): void {
  if (!rootRouteNames().includes(screen)) return;
  const navigate = navigationRef.navigate as (
    name: RouteName,
    params: PrintersStackRoutes[RouteName],
    options: { pop: boolean },
  ) => void;
  // A screen that is open already comes back to the top: a second one of it would follow the same printer twice.
  navigate(screen, params, { pop: true });
}

/**
 * Opens the link, and gives whether that was at once: it waits for the sign-in, for the end of the guide, and until no
 * question lies over the screens, since its answer would be given to what has opened behind it.
 */
export function openDeepLink(link: string): boolean {
  setPendingDeepLink(link);
  drainPendingDeepLink();
  return peekPendingDeepLink() === null;
}

/** Opens what waits, once somebody has signed in. */
export function drainPendingDeepLink(): void {
  if (rootRouteNames().length > 0 && peekPendingDeepLink() !== null) uncoverScreens(openPendingLinks);
}

/** In their order. What cannot be opened is dropped. */
function openPendingLinks(): void {
  // the user may have signed out meanwhile
  if (rootRouteNames().length === 0) return;
  for (let link = consumePendingDeepLink(); link !== null; link = consumePendingDeepLink()) {
    const target = resolveDeepLink(link);
    if (target) navigateTo(target);
  }
}

export function setLinkScreenLoadTrigger(link: string, trigger: Trigger): void {
  const target = resolveDeepLink(link);
  const route = target && routeOf(target.screen);
  if (route && 'screenLoads' in route) setNextScreenLoadTrigger(trigger, route.screenLoads);
}

function trackOpened(link: string, isColdStart: boolean): void {
  const parsed = parseDeepLink(link);
  if (!parsed || !resolveDeepLink(link)) return;
  setLinkScreenLoadTrigger(link, 'link');
  trackEvent(AnalyticsEvent.DeepLinkOpened, {
    screen: parsed.screen,
    nested: parsed.nested ?? null,
    cold_start: isColdStart,
  });
}

/** The link that started the app always waits for the signed-in screens. */
export async function takeInitialLink(): Promise<string | null> {
  const link = await getInitialURL();
  if (link === null || !parseDeepLink(link)) return link;
  trackOpened(link, true);
  setPendingDeepLink(link);
  return null;
}

export function openIncomingLink(link: string, passOn: (link: string) => void): void {
  if (!parseDeepLink(link)) {
    passOn(link);
    return;
  }
  trackOpened(link, false);
  openDeepLink(link);
}

/** The browser's address bar and links that are not ours come this way: only what our own table allows gets through. */
function stateFromPath(path: string): PartialState<NavigationState> | undefined {
  const target = resolveDeepLink(createURL(path));
  if (!target) return undefined;
  const route = { name: target.screen, params: target.params };
  return { routes: target.screen === 'Home' ? [route] : [{ name: 'Home' }, route] };
}

/** What the address bar shows of the open screens. */
const screenConfig = (routes: Routes): PathConfigMap<object> =>
  Object.fromEntries(
    Object.entries(routes).map(([name, route]) => {
      if ('nested' in route) return [name, { screens: screenConfig(route.nested) }];
      const hidden = Object.keys(route.appParams ?? {}).map((param) => [param, () => 'undefined']);
      return [name, { path: route.path, stringify: Object.fromEntries(hidden) }];
    }),
  );

export const linking: LinkingOptions<PrintersStackRoutes> = {
  prefixes: [createURL('/'), 'velmarin-mobile://', ...(DEEP_LINK_WEB_ORIGIN ? [DEEP_LINK_WEB_ORIGIN] : [])],
  config: { screens: screenConfig(ROUTES) },
  getStateFromPath: stateFromPath,
  getInitialURL: takeInitialLink,
  subscribe(listener) {
    const subscription = addEventListener('url', ({ url }) => openIncomingLink(url, listener));
    return () => subscription.remove();
  },
};
