import { jetstreamManager } from '@nats-io/jetstream';
import { credsAuthenticator, wsconnect } from '@nats-io/nats-core';
import { LOCAL_CLIENT } from './authenticationApi';
import { DEMO_SIGN_IN, SERIALS } from './demoData';
import type { PhotoRequest } from '../src/skyhub/photosOnDemand';
import type { SkyhubPrint } from '../src/skyhub/prints';
import { startLocalCloud, type LocalCloud } from './localCloud';

let cloud: LocalCloud;
beforeAll(async () => {
  cloud = await startLocalCloud();
});
afterAll(() => cloud.stop());

async function signIn(username: string, password: string) {
  const form = new URLSearchParams({
    grant_type: 'password',
    username,
    password,
    client_id: LOCAL_CLIENT.id,
    client_secret: LOCAL_CLIENT.secret,
  });
  const reply = await fetch(`${cloud.urls.auth}/authentication/api/token/`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: String(form),
  });
  const { access_token: access, refresh_token: refresh } = (await reply.json()) as Record<string, string>;
  return { status: reply.status, access, refresh };
}

async function get(path: string, token: string | undefined) {
  const reply = await fetch(cloud.urls.api + path, { headers: { Authorization: `Bearer ${token}` } });
  return { status: reply.status, text: await reply.text() };
}

const demo = () => signIn(DEMO_SIGN_IN.username, DEMO_SIGN_IN.password);

async function connect(access: string | undefined, username: string) {
  const credentials = await get('/skyhub/v1/my/broker-sentinel-creds/', access);
  return wsconnect({
    servers: cloud.urls.broker,
    authenticator: credsAuthenticator(new TextEncoder().encode(credentials.text)),
    token: access,
    inboxPrefix: `_INBOX.${username}`,
    reconnect: false,
  });
}

test('signs in, lists the printers, and refuses a revoked or rotated token', async () => {
  const { access, refresh } = await demo();
  expect(JSON.parse((await get('/skyhub/v1/my/printers/?detailed=True', access)).text)).toHaveLength(5);
  expect((await signIn('demo', 'wrong')).status).toBe(400);

  cloud.control.revokeTokens({ kind: 'access' });
  expect((await get('/skyhub/v1/my/user/', access)).status).toBe(401);
  const renew = () =>
    fetch(`${cloud.urls.auth}/authentication/api/token/refresh/`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ refresh }),
    });
  const renewed = (await (await renew()).json()) as { access: string };
  expect((await get('/skyhub/v1/my/user/', renewed.access)).status).toBe(200);
  expect((await renew()).status).toBe(401);
});

test("takes a new photo at each request, for the printer's own users only", async () => {
  const { access } = await demo();
  const ask = async (path: string, token = access, method = 'GET') => {
    const headers = { Authorization: `Bearer ${token}` };
    const url = `${cloud.urls.api}/skyhub/v1/my/printers/${SERIALS.brio}/photoondemand/${path}`;
    const reply = await fetch(url, { method, headers });
    return { status: reply.status, ...((await reply.json()) as PhotoRequest) };
  };
  const { guid, status } = await ask('', access, 'POST');
  expect(status).toBe('PENDING');
  const { access: guest } = await signIn('guest', 'guest-guest');
  expect((await ask(`${guid}/`, guest)).status).toBe(404);
  let photo: string | undefined;
  while (!photo) photo = (await ask(`${guid}/`)).photo;
  const [first, second] = await Promise.all(
    [photo, photo.replace(/\d+$/, String(Date.now() + 5000))].map(async (url) => (await fetch(url)).text()),
  );
  expect(first).toContain('PNG');
  expect(second).not.toBe(first);
});

test('lists the ended prints of a printer, and keeps a vote on one of them', async () => {
  const { access } = await demo();
  const history = async () => {
    const reply = await get(`/skyhub/v1/my/prints/?printer=${SERIALS.brio}&completed=true`, access);
    return (JSON.parse(reply.text) as { results: SkyhubPrint[] }).results;
  };
  const [newest] = await history();
  expect(newest).toMatchObject({
    printer: SERIALS.brio,
    status: 'FINISHED',
    print_run_success: { print_run_success: null },
  });
  const vote = (print_run: string) =>
    fetch(`${cloud.urls.api}/skyhub/v1/my/printers/${SERIALS.brio}/printsuccess/`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${access}` },
      body: JSON.stringify({ print_run, print_run_success: 'FAILURE' }),
    });
  expect((await vote('no-such-run')).status).toBe(404);
  expect((await vote(newest!.guid)).status).toBe(201);
  expect((await history())[0]).toMatchObject({
    guid: newest!.guid,
    print_run_success: { print_run_success: 'FAILURE' },
  });
});

test('pushes what an account wants to hear, to the token that it registered last', async () => {
  const guest = await signIn('guest', 'guest-guest');
  const post = (path: string, access: string | undefined, body: object) =>
    fetch(`${cloud.urls.api}/skyhub/v1/my/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${access}` },
      body: JSON.stringify(body),
    });
  await post('push-tokens/', (await demo()).access, { token: 'a-phone' });
  await post('push-tokens/', guest.access, { token: 'a-phone' });
  await post('notifications/check-and-fix/', guest.access, {});
  const settings = JSON.parse((await get('/skyhub/v1/my/notifications/', guest.access)).text) as { type: string }[];
  const data = settings
    .filter(({ type }) => type === 'PRINT_ERROR')
    .map((row) => ({ ...row, push_notification_level: 0 }));
  await post('notifications/', guest.access, { data });

  const channel = await fetch(`${cloud.urls.api}/pushes/a-phone`);
  cloud.control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cielo });
  cloud.control.addEvents({ type: 'PRINT_ERROR', serial: SERIALS.cieloMax });
  cloud.control.addEvents({ type: 'PRINT_ABORTED', serial: SERIALS.cieloMax });
  const { value } = await channel.body!.getReader().read();
  expect(new TextDecoder().decode(value)).toMatch(/^data: .*"PRINT_ABORTED".*\n\n$/);
});

test('makes the faults that were asked for, once', async () => {
  const { access } = await demo();
  cloud.control.failCalls({ match: 'GET /skyhub/v1/my/user/', status: 503 });
  cloud.control.failCalls({ match: '/groups/', drop: true });
  await expect(get('/skyhub/v1/my/groups/', access)).rejects.toThrow('fetch failed');
  expect((await get('/skyhub/v1/my/user/', access)).status).toBe(503);
  expect((await get('/skyhub/v1/my/user/', access)).status).toBe(200);
});

test('lets a user reach the broker with his own token, and only his own printers', async () => {
  const { access } = await signIn('guest', 'guest-guest');
  const other = await demo();
  await expect(connect(other.access, 'demo').then((link) => link.close())).resolves.toBeUndefined();
  const credentials = await get('/skyhub/v1/my/broker-sentinel-creds/', access);
  await expect(
    wsconnect({
      servers: cloud.urls.broker,
      authenticator: credsAuthenticator(new TextEncoder().encode(credentials.text)),
      token: other.access,
      reconnect: false,
    }),
  ).rejects.toMatchObject({ name: 'AuthorizationError' });

  const link = await connect(access, 'guest');
  const streams = (serial: string, model: string) =>
    jetstreamManager(link, { domain: `prod-${model}-${serial.toLowerCase().replace('-', '_')}`, checkAPI: true });
  await expect(streams(SERIALS.nook, 'tavonook')).resolves.toBeDefined();
  await expect(streams(SERIALS.cielo, 'tavocielo')).rejects.toThrow('Permissions Violation');
  await link.close();
});

test('stops and starts the broker under an open connection', async () => {
  const { access } = await demo();
  const link = await connect(access, 'demo');
  await cloud.control.broker({ state: 'down' });
  await link.closed();
  await expect(connect(access, 'demo')).rejects.toMatchObject({ name: 'ConnectionError' });
  await cloud.control.broker({ state: 'up' });
  await (await connect(access, 'demo')).close();
  await cloud.control.broker({ state: 'refusing' });
  await expect(connect(access, 'demo')).rejects.toMatchObject({ name: 'AuthorizationError' });
  await cloud.control.broker({ state: 'up' });
});

test('a printer that is switched off says nothing, whatever happens to it', async () => {
  const { access } = await demo();
  const link = await connect(access, 'demo');
  const heard: string[] = [];
  const listen = (model: string, serial: string) =>
    new Promise<void>((resolve) => {
      const root = `velmarin.devlane.${model}.${serial.toLowerCase().replace('-', '_')}.v1.protobuf`;
      const callback = () => {
        heard.push(serial);
        resolve();
      };
      link.subscribe(`${root}.general.broadcast.status_updated`, { callback });
    });
  const isHeard = listen('tavocielo', SERIALS.cieloMax);
  await link.flush();
  // one that prints could still have a last word on its way
  cloud.control.printerScene({ serial: SERIALS.cieloMax, scene: 'paused' });
  await isHeard;
  await cloud.control.printerPower({ serial: SERIALS.cieloMax, isOn: false });
  heard.length = 0;
  const isOtherHeard = listen('tavonook', SERIALS.nook);
  await link.flush();

  cloud.control.printerScene({ serial: SERIALS.cieloMax, scene: 'ready' });
  cloud.control.printerScene({ serial: SERIALS.nook, scene: 'paused' });
  await isOtherHeard;
  expect(heard).not.toContain(SERIALS.cieloMax);
  await link.close();
});
