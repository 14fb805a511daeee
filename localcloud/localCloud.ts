import { readdirSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { createAccounts } from './accounts';
import { authenticationRoutes } from './authenticationApi';
import { startBroker } from './broker';
import { createBrokerGate } from './brokerGate';
import { createLiveCameras } from './camera/liveCameras';
import { controlRoutes, createControl } from './control';
import { DEMO_SIGN_IN, demoAccounts, demoGroups, demoInvites, FARM_SIGN_IN } from './demoData';
import { createEventFeed } from './eventFeed';
import { createHttpServer, type Routes } from './httpServer';
import { clockPhoto } from './pictures/clockPhoto';
import { makerSiteRoutes } from './makerSites';
import { startFleet } from './printers/fleet';
import type { Pace } from './printers/simulatedPrinter';
import { createPushes } from './pushes';
import { skyhubRoutes } from './skyhub/routes';
import { surveyRoutes } from './surveys';
import { createTelemetrySinks } from './telemetrySinks';

export type LocalCloudOptions = {
  /** 0, the default, takes any free port. */
  port?: number;
  pace?: Pace;
};

type Share = { username?: string; serial: string; isTaken?: boolean };

/** The printers do not tell the feed what they do. */
const LOOKOUT_MS = 500;

const FILE_TYPES: Record<string, string> = { '.png': 'image/png', '.webm': 'video/webm', '.mp4': 'video/mp4' };

/** Serves the pictures or videos of one of this folder's subfolders. */
function fileRoute(name: string): Routes {
  const folder = join(__dirname, name);
  return {
    [`GET /${name}/:file`]({ params }) {
      const file = readdirSync(folder).find((known) => known === params.file);
      const type = FILE_TYPES[extname(file ?? '')];
      return file && type ? { file: { type, bytes: readFileSync(join(folder, file)) } } : { status: 404 };
    },
  };
}

export type LocalCloud = Awaited<ReturnType<typeof startLocalCloud>>;

/** The whole cloud behind one port: sign-in, REST, broker, control, and the sinks of crash reports and analytics. */
export async function startLocalCloud({ port = 0, pace = { tickMs: 1000, speed: 60 } }: LocalCloudOptions = {}) {
  const accounts = createAccounts(demoAccounts());
  const broker = await startBroker();
  const fleet = await startFleet(broker, pace);

  const brokerSerials = (printers: string[]) => printers.flatMap((serial) => fleet.brokerSerial(serial) ?? []);
  let isOwnershipNew = false;
  /** A change of ownership counts for connections that open after it. */
  async function applyOwnership() {
    for (const account of accounts.all()) {
      const user = broker.users.get(account.username);
      if (!user) broker.addUser(account.username, brokerSerials(account.printers));
      else user.owned = new Set(brokerSerials(account.printers));
    }
    isOwnershipNew = false;
    await broker.apply();
  }
  await applyOwnership();

  const gate = createBrokerGate({
    target: broker.url,
    beforeOpen: async () => {
      if (isOwnershipNew) await applyOwnership();
      await broker.applied();
    },
    allows: ({ auth_token: token, nkey, jwt }) => {
      const account = accounts.holderOfAccess(token);
      const user = account && broker.users.get(account.username);
      const key = nkey ?? (JSON.parse(atob(jwt?.split('.')[1] ?? btoa('{}'))) as { sub?: string }).sub;
      return user?.keys.getPublicKey() === key;
    },
  });

  const pushes = createPushes({ accounts, printRuns: fleet.printRuns });
  const feed = createEventFeed(fleet.printRuns, pushes.push);
  const lookout = setInterval(feed.look, LOOKOUT_MS);
  const sinks = createTelemetrySinks();
  const cameras = createLiveCameras(fleet.cameraScene);
  const invites = demoInvites();
  const control = {
    ...createControl({ http: () => http, accounts, broker, gate, sinks }),
    ...fleet.control,
    ...feed.control,
    ...cameras.control,
    ...pushes.control,
    /** Asks a user to join a group, by its id. */
    invite({ username = 'guest', group }: { username?: string; group: string }) {
      const id = 1 + Math.max(0, ...invites.map((invite) => invite.id));
      invites.push({ id, account: accounts.find(username)!.id, group });
    },
    /** Somebody else gives a user one of the printers, such as "CIEL-Hawk", or takes it from him. */
    share({ username = DEMO_SIGN_IN.username, serial, isTaken = false }: Share) {
      const account = accounts.find(username)!;
      account.printers = account.printers.filter((other) => other !== serial);
      if (!isTaken) account.printers.push(serial);
      isOwnershipNew = true;
    },
    /** Gives the owner of the farm so many printers. */
    async farm({ count = 300 } = {}) {
      accounts.find(FARM_SIGN_IN.username)!.printers = await fleet.addFarm(count);
      await applyOwnership();
    },
  };
  const http = createHttpServer({
    ...authenticationRoutes(accounts),
    ...skyhubRoutes({
      accounts,
      printerRecord: fleet.printerRecord,
      cameras,
      firmwareRecord: fleet.firmwareRecord,
      printRuns: fleet.printRuns,
      voteOnRun: fleet.voteOnRun,
      brokerCredentials: async (username) => {
        if (!broker.users.has(username)) await applyOwnership();
        return broker.credentials(username);
      },
      groups: demoGroups(),
      events: feed.all,
      invites,
      pushes,
      ownershipChanged: () => {
        isOwnershipNew = true;
      },
    }),
    ...pushes.routes,
    ...sinks.routes,
    ...surveyRoutes,
    ...makerSiteRoutes,
    ...fileRoute('pictures'),
    ...fileRoute('videos'),
    'GET /photos/:takenAt': ({ params }) => ({
      file: { type: 'image/png', bytes: clockPhoto(new Date(Number(params.takenAt))) },
    }),
    ...controlRoutes(control),
  });
  http.server.on('upgrade', gate.handleUpgrade);

  async function stop() {
    clearInterval(lookout);
    cameras.stop();
    gate.close();
    await Promise.all([http.close(), fleet.stop()]);
    await broker.close();
  }

  let host: string;
  try {
    host = `127.0.0.1:${await http.listen(port)}`;
  } catch (error) {
    await stop();
    throw error;
  }
  return {
    urls: {
      api: `http://${host}`,
      auth: `http://${host}`,
      broker: `ws://${host}`,
      crashReports: `http://00000000000000000000000000000000@${host}/1`,
      analytics: `http://${host}/analytics/`,
      makerSites: `http://maker.localhost:${new URL(`http://${host}`).port}`,
      control: `http://${host}/control/`,
    },
    control,
    stop,
  };
}
