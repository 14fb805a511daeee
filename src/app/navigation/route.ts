import type { NavigatorScreenParams } from '@react-navigation/native';
import type { ComponentType } from 'react';

/** What a link says after its `?`. */
export type LinkQuery = Readonly<Record<string, string | undefined>>;

export interface ScreenRoute {
  /** The address in the browser and of links, without a slash at either end. */
  path: string;
  /** Further paths of links that lead here. */
  linkPaths?: readonly string[];
  /** Loads the screen when it is first opened: by `require`, since a file fetched later fails in a tunnel. */
  getComponent: () => ComponentType;
  /** The names under which the screen measures its loads. */
  screenLoads?: readonly string[];
  /** The parameters that a link may set; null refuses the link. No link opens a route without this reader. */
  readLink?: (query: LinkQuery) => object | undefined | null;
  /** Parameters that only the app itself sets. They stay out of the address bar. */
  appParams?: Readonly<Record<string, BooleanConstructor | StringConstructor | NumberConstructor>>;
}

/** A navigator inside the navigator. It opens on its first route. */
interface NestedRoutes {
  nested: Readonly<Record<string, ScreenRoute>>;
}

export type Routes = Readonly<Record<string, ScreenRoute | NestedRoutes>>;

/** The names of a table's screens, also of those inside a navigator of their own. */
export type ScreenName<Table> = {
  [Name in keyof Table]: Table[Name] extends { nested: infer Nested } ? keyof Nested : Name;
}[keyof Table];

/** Every screen of a table, with the route that holds it when it is a nested one. */
export function listScreens(routes: Routes): { name: string; holder?: string; route: ScreenRoute }[] {
  return Object.entries(routes).flatMap(([name, route]) =>
    'nested' in route
      ? Object.entries(route.nested).map(([inner, nested]) => ({ name: inner, holder: name, route: nested }))
      : [{ name, route }],
  );
}

/** The navigation library's parameter types of a table of routes. */
export type ParamsOf<Table> = { [Name in keyof Table]: RouteParams<Table[Name]> };

type RouteParams<Route> = Route extends { nested: infer Nested }
  ? NavigatorScreenParams<ParamsOf<Nested>> | undefined
  : WithAppParams<LinkParams<Route>, Route>;

type LinkParams<Route> = Route extends { readLink: (query: LinkQuery) => infer Params }
  ? Exclude<Params, null>
  : undefined;

type WithAppParams<Params, Route> = Route extends { appParams: infer Own }
  ? (Params extends undefined ? unknown : Params) & { [Name in keyof Own]?: ValueOf<Own[Name]> }
  : Params;

type ValueOf<Constructor> = Constructor extends () => infer Value ? Value : never;
