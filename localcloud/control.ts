import type { Account, Accounts } from './accounts';
import type { Broker } from './broker';
import type { BrokerGate } from './brokerGate';
import type { createHttpServer, HttpFault, Routes } from './httpServer';
import type { createTelemetrySinks } from './telemetrySinks';

type ControlledParts = {
  http: () => ReturnType<typeof createHttpServer>;
  accounts: Accounts;
  broker: Broker;
  gate: BrokerGate;
  sinks: ReturnType<typeof createTelemetrySinks>;
};

/** Everything that a test, or a person who tries the app, can ask of the cloud beside its normal work. */
export function createControl({ http, accounts, broker, gate, sinks }: ControlledParts) {
  return {
    /** The next REST and sign-in calls are slow, dropped, or answered with a given status. */
    failCalls: (fault: HttpFault) => http().failNext(fault),
    clearFaults: () => http().clearFaults(),
    /** The calls that reached the cloud, oldest first. */
    calls: () => http().seen,

    /** Tokens given out so far are refused: the access tokens, the refresh tokens, or both. */
    revokeTokens: ({ kind }: { kind?: 'access' | 'refresh' } = {}) => accounts.revokeTokens(kind),
    tokens: (settings: Partial<Accounts['settings']>) => Object.assign(accounts.settings, settings),

    /** Resolves when the broker is in that state: "refusing" turns every user's credentials down. */
    async broker({ state }: { state: 'up' | 'down' | 'frozen' | 'refusing' }) {
      gate.setState(state === 'frozen' ? 'frozen' : 'open');
      if (state === 'down') {
        gate.setState('closed');
        await broker.stop();
        return;
      }
      const refused = state === 'refusing';
      const isChanged = [...broker.users.values()].some((user) => user.refused !== refused);
      for (const user of broker.users.values()) user.refused = refused;
      if (!broker.isRunning()) await broker.start();
      else if (isChanged) await broker.apply();
    },
    /** A user changes his record somewhere else, such as on the maker's pages. */
    changeUser: ({ username, ...changes }: Partial<Account> & Pick<Account, 'username'>) =>
      void Object.assign(accounts.find(username)!, changes),

    /** Each message between app and broker takes this much longer, and their link carries no more, in both directions. */
    slowBroker({ delayMs = 0, bytesPerSecond = Infinity }: { delayMs?: number; bytesPerSecond?: number }) {
      gate.setDelay(delayMs);
      gate.setBandwidth(bytesPerSecond);
    },
    /** Ends the open broker connections, as a lost network does. */
    cutBroker: () => gate.cut(),
    /** A line of the broker's protocol to every client, such as "-ERR 'User Authentication Expired'". */
    sayAsBroker: ({ line }: { line: string }) => gate.say(line),
    brokerConnections: () => gate.connections(),
    /** The printers, as the broker writes them, to which somebody listens now. */
    watchedPrinters: () => gate.watchedPrinters(),

    crashReports: () => sinks.crashReports,
    analyticsEvents: () => sinks.analyticsEvents,
  };
}

function fromQuery(query: URLSearchParams): Record<string, unknown> {
  const value = (text: string): unknown =>
    /^(-?\d+(\.\d+)?|true|false|null|[[{].*)$/.test(text) ? JSON.parse(text) : text;
  return Object.fromEntries([...query].map(([name, text]) => [name, value(text)]));
}

/** Each control function under its name: /control/broker?state=down, or the same as a JSON body. */
export function controlRoutes(control: object): Routes {
  const functions = new Map<string, (options: object) => unknown>(Object.entries(control));
  const call: Routes[string] = async ({ params, query, body }) => {
    const run = functions.get(params.name!);
    if (!run) return { status: 404, json: { known: [...functions.keys()] } };
    const options = { ...fromQuery(query), ...(typeof body === 'object' ? body : null) };
    return { json: (await run(options)) ?? { done: true } };
  };
  return {
    'GET /control/:name': call,
    'POST /control/:name': call,
    'GET /control/': () => ({ json: [...functions.keys()] }),
  };
}
