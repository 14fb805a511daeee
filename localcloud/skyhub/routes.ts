/*
 * Joins the handlers of the separate resources into one table and puts the sign-in check in front
 * of each. The resource modules write handlers that take an account; signedIn turns them into
 * plain request handlers, and answers 401 without calling them when the token has no holder. The
 * modules work on the same data object, so a change made by one route shows in the others.
 */
import type { Account, Accounts } from '../accounts';
import type { ApiReply, ApiRequest, Routes } from '../httpServer';
import type { Pushes } from '../pushes';
import { brokerCredentialsRoutes } from './brokerCredentials';
import { eventsRoutes, type CloudEvent } from './events';
import { type FirmwareRecord, firmwaresRoutes } from './firmwares';
import { groupsRoutes, type CloudGroup } from './groups';
import { type CloudInvite, invitesRoutes } from './invites';
import { liveStreamsRoutes, type LiveCameras } from './liveStreams';
import { notificationSettingsRoutes } from './notificationSettings';
import { photosOnDemandRoutes } from './photosOnDemand';
import { printersRoutes, type PrinterRecord } from './printers';
import { printsRoutes, type PrintRuns, type VoteOnRun } from './prints';
import { pushTokensRoutes } from './pushTokens';
import { registrationCodesRoutes } from './registrationCodes';
import { userRoutes } from './user';
import { userProfileRoutes } from './userProfile';

/** As `Routes`, for somebody who is signed in. */
export type SkyhubRoutes = Record<string, (account: Account, request: ApiRequest) => ApiReply | Promise<ApiReply>>;

/**
 * The modules pick their fields out once, when the routes are built. Arrays such as groups and
 * invites must therefore be changed in place, as a replacement would go unnoticed, while events is
 * a function that is called for each request.
 */
export type SkyhubData = {
  accounts: Accounts;
  printerRecord: PrinterRecord;
  cameras: LiveCameras;
  firmwareRecord: FirmwareRecord;
  printRuns: PrintRuns;
  voteOnRun: VoteOnRun;
  brokerCredentials: (username: string) => Promise<string>;
  groups: CloudGroup[];
  /** Newest first. */
  events: () => CloudEvent[];
  invites: CloudInvite[];
  pushes: Pushes;
  /** Called after somebody's printers have changed. */
  ownershipChanged: () => void;
};

/** The REST service: one file for each resource, named as the app's own in src/skyhub/. */
export function skyhubRoutes(data: SkyhubData): Routes {
  // Keys are a method and a path. If two modules had the same key, the later spread would silently
  // replace the earlier one.
  const routes: SkyhubRoutes = {
    ...userRoutes(),
    ...printersRoutes(data),
    ...photosOnDemandRoutes(data),
    ...firmwaresRoutes(data),
    ...printsRoutes(data),
    ...brokerCredentialsRoutes(data),
    ...groupsRoutes(data),
    ...invitesRoutes(data),
    ...userProfileRoutes(data),
    ...notificationSettingsRoutes(data),
    ...eventsRoutes(data),
    ...registrationCodesRoutes(data),
    ...liveStreamsRoutes(data),
    ...pushTokensRoutes(data),
  };
  const signedIn =
    (answer: SkyhubRoutes[string]): Routes[string] =>
    (request) => {
      // "Bearer abc" gives "abc". A missing header or another scheme gives undefined, which
      // holderOfAccess is then asked about and must cope with.
      const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
      const account = data.accounts.holderOfAccess(token);
      return account ? answer(account, request) : { status: 401, json: { code: 'token_not_valid' } };
    };
  // Wrapping the joined table means that a module spread in above is behind the sign-in without
  // doing anything itself.
  return Object.fromEntries(Object.entries(routes).map(([call, answer]) => [call, signedIn(answer)]));
}
