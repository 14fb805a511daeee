import type { NavigatorScreenParams } from '@react-navigation/native';

export interface HomeParams {
  /** the printer to show */
  serial?: string;
  /** a newly paired printer, which the screen reveals */
  pairPrinterSerial?: string;
}

export type PrintDetailParams =
  | { source: 'nats'; serial: string; jobGuid: string; printRunGuid?: string; hideHero?: boolean }
  | { source: 'skyhub'; printRunGuid: string; hideHero?: boolean };

export type PairingRoutes = {
  QRPairingScan: undefined;
  ManualCodeEntry: { initialCode?: string } | undefined;
};

/** Every route that links may name. The stack registers those whose screens exist. */
export type PrintersStackRoutes = {
  Home: HomeParams | undefined;
  Profile: undefined;
  Notifications: undefined;
  NotificationSettings: undefined;
  Appearance: undefined;
  QRPairing: NavigatorScreenParams<PairingRoutes> | undefined;
  PrintDetail: PrintDetailParams;
  ManagePrinters: undefined;
  Timelapses: undefined;
  InternalBrowser: { url: string; title?: string; script?: string };
  /** the plain list of printers, until the printers drawer takes its place */
  PrintersList: undefined;
  DebugLog: undefined;
  AppOnboarding: undefined;
};

export type RouteName = keyof PrintersStackRoutes;

declare global {
  // oxlint-disable-next-line typescript/no-namespace -- the navigation library reads the app's routes from here
  namespace ReactNavigation {
    // oxlint-disable-next-line typescript/no-empty-object-type
    interface RootParamList extends PrintersStackRoutes {}
  }
}
