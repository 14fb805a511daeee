/*
 * Runs the generated request and broadcast clients against a test broker with one tavocielo
 * printer. It covers the tracing of a request, the delivery of stored and live broadcasts, and the
 * failure of a subscription whose subject no stream holds. The broker and the printer are started
 * once and shared by the cases.
 */
import { create } from '@bufbuild/protobuf';

import { BroadcastFavoritesUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import { ReplyConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_connect_network_pb';
import { RequestConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/request_connect_network_pb';
import { setServiceApiDebugLogging } from './serviceApiDebug';
import { getJetStreamDomain } from './subjects';
import { BroadcastsServiceClient, RequestsRepliesServiceClient } from './tavocieloService';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

const FAVORITES = 'jobs.broadcast.favorites_updated';

jest.setTimeout(20_000); // a busy machine starts brokers slowly

let test: TestBroker;
let printer: TestPrinter;

beforeAll(async () => {
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
});

afterAll(() => test.close());

it('traces requests without their secrets', async () => {
  const trace = jest.spyOn(console, 'debug').mockImplementation(() => {});
  const passwords: string[] = [];
  await printer.answer('network.request.connect', RequestConnectNetworkSchema, ReplyConnectNetworkSchema, (request) => {
    passwords.push(request.password);
    return {};
  });
  const client = new RequestsRepliesServiceClient(await test.connect(), 'AB-12');

  setServiceApiDebugLogging(true);
  await client.requestConnectNetwork(
    create(RequestConnectNetworkSchema, { networkPath: '/wifi/home', password: 'open sesame' }),
  );
  setServiceApiDebugLogging(false);

  const shown = trace.mock.calls.flat().map((value) => JSON.stringify(value));
  // Redaction works on a copy made for the trace, so the printer must still get the password.
  expect(passwords).toEqual(['open sesame']);
  expect(shown.join()).toContain('/wifi/home');
  expect(shown.join()).not.toContain('sesame');
  trace.mockRestore();
});

it('subscribes from the retained value onwards, until it is ended', async () => {
  await printer.retain(FAVORITES);
  await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['old'] });
  // Published second, so it takes the place of `old` as the last value of the subject, the one a
  // new subscription starts with.
  await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['retained'] });
  const client = new BroadcastsServiceClient(await test.connect(), 'ab_12', {
    domain: getJetStreamDomain('ab_12', 'tavocielo'),
  });
  const heard: string[][] = [];
  let onNext = () => {};
  // Each call replaces onNext, so the promise has to be asked for before its message can arrive; a
  // later call would miss it.
  const next = () => new Promise<void>((resolve) => (onNext = resolve));

  const first = next();
  const subscription = client.subscribeFavoritesUpdated(({ favoriteJobGuids }) => {
    heard.push(favoriteJobGuids);
    onNext();
  });
  // Waiting for the first message as well keeps it from resolving the second promise.
  await Promise.all([subscription.ready, first]);
  const second = next();
  await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['live'] });
  await second;
  subscription.unsubscribe();

  expect(heard).toEqual([['retained'], ['live']]);
});

it('tells a broadcast subscription that nothing retains its subject', async () => {
  const client = new BroadcastsServiceClient(await test.connect(), 'ab_12', {
    domain: getJetStreamDomain('ab_12', 'tavocielo'),
  });
  const onError = jest.fn();

  const { ready } = client.subscribeStatusUpdated(() => {}, { onError });

  // No case here retains the status subject, so the search for a stream fails. The error is passed
  // to ready as it is, which keeps its name.
  await expect(ready).rejects.toMatchObject({ name: 'StreamNotFoundError' });
  // Can be checked at once, because onError runs before ready is rejected.
  expect(onError).toHaveBeenCalledTimes(1);
});
