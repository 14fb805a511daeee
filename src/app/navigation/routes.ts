/*
 * Holds the one table from which the navigator, the link lookup, the address bar and the parameter
 * types are all derived. A link is matched by path or linkPaths, its query goes through readLink,
 * and the result becomes the params of the screen. Paths must be unique over the whole table,
 * nested routes included, since the lookup is a map in which a later entry replaces an earlier
 * one.
 */
import { browserParams, homeParams, noParams, pairingCodeParams, printDetailParams } from '../links/linkParams';
import type { ParamsOf, Routes } from './route';

/**
 * Every screen that can be navigated to when somebody is signed in. The app opens on the first. The table also loads
 * in Node, for the pictures and the browser tests, so it imports no screen.
 */
export const ROUTES = {
  Home: {
    path: 'printer',
    linkPaths: ['home'],
    // The name Home is also written out in deepLinks.ts, which puts this route beneath any other
    // screen opened by its address, so a new name has to be changed there too.
    getComponent: () =>
      (require('../home/PrinterViewScreen') as typeof import('../home/PrinterViewScreen')).PrinterViewScreen,
    screenLoads: ['printer', 'jobs_queue', 'jobs_history', 'jobs_favorites', 'notifications'],
    readLink: homeParams,
  },
  Profile: {
    path: 'profile',
    // The `typeof import` only gives the type and loads nothing; the `require` runs when the
    // function is called.
    getComponent: () =>
      (require('../../screens/profile/ProfileScreen') as typeof import('../../screens/profile/ProfileScreen'))
        .ProfileScreen,
    readLink: noParams,
  },
  Appearance: {
    path: 'appearance',
    getComponent: () =>
      (
        require('../../screens/profile/appearance/AppearanceScreen') as typeof import('../../screens/profile/appearance/AppearanceScreen')
      ).AppearanceScreen,
    readLink: noParams,
  },
  DebugLog: {
    path: 'debug-log',
    // Without a readLink the path is left out of the link lookup, so 'debug-log' opens from inside
    // the app only.
    getComponent: () =>
      (
        require('../../screens/profile/debug-log/DebugLogScreen') as typeof import('../../screens/profile/debug-log/DebugLogScreen')
      ).DebugLogScreen,
  },
  ManagePrinters: {
    path: 'printers',
    getComponent: () =>
      (
        require('../../screens/printers/ManagePrintersScreen') as typeof import('../../screens/printers/ManagePrintersScreen')
      ).ManagePrintersScreen,
    screenLoads: ['manage_printers'],
    readLink: noParams,
  },
  Notifications: {
    path: 'notifications',
    getComponent: () =>
      (
        require('../../screens/notifications/NotificationsScreen') as typeof import('../../screens/notifications/NotificationsScreen')
      ).NotificationsScreen,
    screenLoads: ['notifications'],
    readLink: noParams,
  },
  NotificationSettings: {
    path: 'notification-settings',
    getComponent: () =>
      (
        require('../../screens/notifications/NotificationSettingsScreen') as typeof import('../../screens/notifications/NotificationSettingsScreen')
      ).NotificationSettingsScreen,
    screenLoads: ['notification_settings'],
    readLink: noParams,
  },
  PrintDetail: {
    path: 'print',
    // A query that names no print is refused: `print?source=skyhub` without a printRunGuid gives
    // null, and nothing opens.
    getComponent: () =>
      (
        require('../../screens/print-detail/PrintDetailScreen') as typeof import('../../screens/print-detail/PrintDetailScreen')
      ).PrintDetailScreen,
    screenLoads: ['print_detail'],
    readLink: printDetailParams,
    appParams: { hideHero: Boolean },
  },
  InternalBrowser: {
    path: 'browser',
    // The reader does not return fillsSupportForm, so a link that carries it has no effect; only a
    // call inside the app can set it.
    getComponent: () =>
      (
        require('../../screens/browser/InternalBrowserScreen') as typeof import('../../screens/browser/InternalBrowserScreen')
      ).InternalBrowserScreen,
    readLink: browserParams,
    appParams: { fillsSupportForm: Boolean },
  },
  QRPairing: {
    nested: {
      QRPairingScan: {
        path: 'pair',
        // The link `pair` resolves to the outer screen QRPairing with { screen: 'QRPairingScan' }
        // as its params.
        getComponent: () =>
          (require('../../screens/pairing/QRPairingScreen') as typeof import('../../screens/pairing/QRPairingScreen'))
            .QRPairingScreen,
        readLink: noParams,
      },
      ManualCodeEntry: {
        path: 'pair/manual',
        linkPaths: ['setup', 'app-setup'],
        // `setup?code=ab12` arrives here with initialCode 'AB12'; a code such as 'ab1' is dropped
        // and the screen opens without one.
        getComponent: () =>
          (
            require('../../screens/pairing/ManualCodeEntryScreen') as typeof import('../../screens/pairing/ManualCodeEntryScreen')
          ).ManualCodeEntryScreen,
        readLink: pairingCodeParams,
      },
    },
  },
  Timelapses: {
    path: 'timelapses',
    getComponent: () =>
      (require('../../screens/prints/TimelapsesScreen') as typeof import('../../screens/prints/TimelapsesScreen'))
        .TimelapsesScreen,
    screenLoads: ['timelapses'],
    readLink: noParams,
  },
  AppOnboarding: {
    path: 'app-onboarding',
    getComponent: () =>
      (
        require('../../screens/onboarding/AppOnboardingScreen') as typeof import('../../screens/onboarding/AppOnboardingScreen')
      ).AppOnboardingScreen,
  },
} satisfies Routes;

/**
 * Holds the outer names only: QRPairing is one, ManualCodeEntry is not. `satisfies` keeps the
 * literal keys; annotating the table as Routes would widen this to string.
 */
export type RouteName = keyof typeof ROUTES;

/**
 * Follows from readLink and appParams: PrintDetail takes what its reader returns, without the
 * null, plus an optional boolean hideHero.
 */
export type PrintersStackRoutes = ParamsOf<typeof ROUTES>;

declare global {
  // oxlint-disable-next-line typescript/no-namespace -- the navigation library reads the app's routes from here
  namespace ReactNavigation {
    // oxlint-disable-next-line typescript/no-empty-object-type
    interface RootParamList extends PrintersStackRoutes {}
  }
}
