import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createAccount, createUser, encodeUser, fmtCreds } from '@nats-io/jwt';

type BrokerPrinter = {
  /** Realtime model id, the third word of every subject. */
  model: string;
  /** Lower case with underscores, as it stands in subjects. */
  serial: string;
  /** False: nobody answers this printer's requests. */
  commands: boolean;
  /** False: retained values and objects of this printer cannot be read. */
  jetStream: boolean;
  /** False: what the printer says reaches nobody, though it keeps the last values. */
  broadcasts: boolean;
};

type BrokerUser = {
  keys: ReturnType<typeof createUser>;
  /** Serials of the printers that the user may watch and command. */
  owned: Set<string>;
  refused: boolean;
  credentials?: Promise<string>;
};

export type Broker = Awaited<ReturnType<typeof startBroker>>;

const START_TIMEOUT_MS = 60_000;
const STOP_TIMEOUT_MS = 3000;

export const subjectRoot = (printer: { model: string; serial: string }) =>
  `velmarin.devlane.${printer.model}.${printer.serial}.v1.protobuf`;

const domain = (printer: BrokerPrinter) => `prod-${printer.model}-${printer.serial}`;
const quotedList = (texts: string[]) => `[${texts.map((text) => JSON.stringify(text)).join(', ')}]`;

function printerAccount(printer: BrokerPrinter): string {
  const root = subjectRoot(printer);
  return `
  "P_${printer.serial}" {
    jetstream: enabled
    users: [ { user: "${printer.serial}", password: printer } ]
    exports: [
      { service: "$JS.API.>", response_type: stream }
      { stream: "_INBOX.>" }
      { service: "${root}.*.request.*" }
      { stream: "${root}.*.broadcast.*" }
    ]
    imports: [ { stream: { account: APP, subject: "$JS.FC.>" } } ]
  }`;
}

function appImports(printer: BrokerPrinter): string[] {
  const from = (subject: string) => `{ account: "P_${printer.serial}", subject: "${subject}" }`;
  const root = subjectRoot(printer);
  const imports = [`{ stream: ${from('_INBOX.>')} }`];
  if (printer.broadcasts) imports.push(`{ stream: ${from(`${root}.*.broadcast.*`)} }`);
  if (printer.jetStream) imports.push(`{ service: ${from('$JS.API.>')}, to: "$JS.${domain(printer)}.API.>" }`);
  if (printer.commands) imports.push(`{ service: ${from(`${root}.*.request.*`)} }`);
  return imports;
}

function appUser(name: string, user: BrokerUser, printers: BrokerPrinter[]): string {
  const owned = printers.filter((printer) => user.owned.has(printer.serial));
  // without the right to answer flow control, objects of more than a few megabytes hang for ever
  const publish = [
    '$JS.FC.>',
    ...owned.flatMap((printer) => [`${subjectRoot(printer)}.*.request.*`, `$JS.${domain(printer)}.API.>`]),
  ];
  const subscribe = [`_INBOX.${name}.>`, ...owned.map((printer) => `${subjectRoot(printer)}.*.broadcast.*`)];
  return `{ nkey: ${user.keys.getPublicKey()}, permissions: {
      publish: { allow: ${quotedList(publish)} }, subscribe: { allow: ${quotedList(subscribe)} } } }`;
}

/**
 * One nats-server for the whole cloud. Each printer has an account, and with it a JetStream domain, of its own; the
 * app's account imports what its users may reach. Change `printers` and `users`, then call `apply`.
 */
export async function startBroker() {
  const printers = new Map<string, BrokerPrinter>();
  const users = new Map<string, BrokerUser>();
  const issuer = createAccount();
  const folder = mkdtempSync(join(tmpdir(), 'localcloud-broker-'));
  const configFile = join(folder, 'nats.conf');
  let port = -1;
  let webSocketPort = -1;
  let log = '';
  let server: ChildProcess | null = null;
  let lastApplied = Promise.resolve();

  // Ends the server and removes its files when this process is gone, whatever ended it.
  const cleanUp = 'cat > "$0/pids"; kill -9 $(tail -n 1 "$0/pids") 2> /dev/null; rm -rf "$0"';
  const guard = spawn('sh', ['-c', cleanUp, folder], {
    stdio: ['pipe', 'ignore', 'ignore'],
    detached: true,
  });
  guard.unref();

  function writeConfig() {
    const all = [...printers.values()];
    const appUsers = [...users].filter(([, user]) => !user.refused).map(([name, user]) => appUser(name, user, all));
    const config = `
server_name: localcloud
host: 127.0.0.1
port: ${port}
websocket { host: 127.0.0.1, port: ${webSocketPort}, no_tls: true }
jetstream { store_dir: ${JSON.stringify(join(folder, 'jetstream'))}, max_mem: 256M, max_file: 2G }
accounts {${all.map(printerAccount).join('')}
  APP {
    users: [
      ${appUsers.join('\n      ')}
    ]
    exports: [ { stream: "$JS.FC.>" } ]
    imports: [
      ${all.flatMap(appImports).join('\n      ')}
    ]
  }
}
`;
    writeFileSync(configFile, config, { mode: 0o600 });
  }

  /** Resolves when the server has written the text so often, and rejects when it cannot get there any more. */
  function logged(text: string, from: number, times = 1): Promise<void> {
    const running = server;
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => settle(new Error(`nats-server did not answer:\n${log}`)), START_TIMEOUT_MS);
      const settle = (error?: Error) => {
        clearTimeout(timer);
        running?.stderr?.off('data', check);
        running?.off('exit', ended);
        if (error) reject(error);
        else resolve();
      };
      const check = () => {
        const news = log.slice(from);
        if (news.split(text).length > times) settle();
        else if (news.includes('Failed to reload')) settle(new Error(news));
      };
      const ended = () => settle(new Error(`nats-server ended:\n${log}`));
      running?.stderr?.on('data', check);
      running?.on('exit', ended);
      check();
    });
  }

  async function start() {
    if (server) return;
    writeConfig();
    log = '';
    const started = spawn('nats-server', ['-c', configFile], { stdio: ['ignore', 'ignore', 'pipe'] });
    server = started;
    started.stderr.on('data', (data) => {
      log += String(data);
    });
    started.once('exit', () => {
      if (server === started) server = null;
      guard.stdin.write('\n');
    });
    await Promise.race([
      once(started, 'spawn'),
      once(started, 'error').then(([error]) => {
        server = null;
        throw new Error('nats-server cannot be started: is it installed?', { cause: error });
      }),
    ]);
    guard.stdin.write(`${started.pid}\n`);
    await logged('Server is ready', 0);
    // the ports stay the same when the server is stopped and started again
    webSocketPort = Number(/websocket clients on ws\S*:(\d+)/.exec(log)?.[1]);
    port = Number(/for client connections on \S*:(\d+)/.exec(log)?.[1]);
  }

  async function reload() {
    writeConfig();
    if (!server) return;
    const from = log.length;
    server.kill('SIGHUP');
    await logged('Reloaded server configuration', from);
  }

  async function stop(signal: NodeJS.Signals = 'SIGTERM') {
    const running = server;
    if (!running) return;
    const exit = once(running, 'exit');
    running.kill('SIGCONT');
    running.kill(signal);
    // a server that is asked to end in the middle of its start can miss it
    const insist = setTimeout(() => running.kill('SIGKILL'), STOP_TIMEOUT_MS);
    await exit;
    clearTimeout(insist);
  }

  await start();

  return {
    printers,
    users,
    /** For the gate and the printers; the app goes through the gate. */
    url: () => `ws://127.0.0.1:${webSocketPort}`,
    isRunning: () => server !== null,
    start,
    stop,
    signal: (signal: NodeJS.Signals) => server?.kill(signal),
    /** Resolves when the server has turned so many sign-ins down since its start. */
    signInsRefused: (times: number) => logged('authentication error', 0, times),

    addPrinter(model: string, serial: string) {
      printers.set(serial, { model, serial, commands: true, jetStream: true, broadcasts: true });
    },
    addUser(name: string, owned: Iterable<string>) {
      users.set(name, { keys: createUser(), owned: new Set(owned), refused: false });
    },
    /** Makes the server follow `printers` and `users`; open connections stay open. */
    apply() {
      // one after the other: the log does not say which change it was that the server has read
      const applied = lastApplied.then(reload);
      lastApplied = applied.catch(() => {});
      return applied;
    },
    /** Resolves when the server follows all changes. */
    applied: () => lastApplied,
    /** The text of a credentials file, as the app downloads it. */
    async credentials(name: string): Promise<string> {
      const user = users.get(name);
      if (!user) throw new Error(`The broker has no user ${name}`);
      const { keys } = user;
      user.credentials ??= encodeUser(name, keys, issuer).then((jwt) => new TextDecoder().decode(fmtCreds(jwt, keys)));
      return user.credentials;
    },
    /** How a simulated printer itself connects. */
    printerLogin: (serial: string) => ({
      servers: `ws://127.0.0.1:${webSocketPort}`,
      user: serial,
      pass: 'printer',
      maxReconnectAttempts: -1,
      // a broker that is about to start, or reads its configuration anew, refuses everybody for a moment
      waitOnFirstConnect: true,
      ignoreAuthErrorAbort: true,
      reconnectTimeWait: 100,
    }),
    /** Stops the server and removes its files. */
    async close() {
      await stop();
      const removed = once(guard, 'exit');
      guard.ref();
      guard.stdin.end();
      await removed;
    },
  };
}
