/*
 * Runs `takePhoto` through `openPrinterAccess` against a real test broker, with a simulated
 * printer that answers requests and announces photos. The tests vary the order and the loss of
 * replies and announcements, and end with failures, lost links and callers that give up. A new
 * broker, printer and connection are set up before each test, and the broker stub hands out that
 * connection.
 */
import { create, toBinary, type MessageInitShape } from '@bufbuild/protobuf';
import type { NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { BroadcastPhotoRequestFinishedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_photo_request_finished_pb';
import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyTakePhotoSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_take_photo_pb';
import { RequestTakePhotoSchema } from '../../protocol/velmarin/devlane/shared/v1/request_take_photo_pb';
import { AssetMissingError } from '../assets/assetErrors';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { openPrinterAccess } from './printerLink';
import { PhotoRequestWaiter } from './photoRequestWaiter';
import { classifyRpcFailure } from './rpcFailure';
import type { TakePhotoOptions } from './takePhoto';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

const FINISHED = 'camera.broadcast.photo_request_finished';
const TAKE_PHOTO = 'camera.request.take_photo';
const IMAGE = { bucket: 'photos', name: 'p.jpg' };

jest.setTimeout(20_000); // a busy machine starts brokers slowly

type Finished = MessageInitShape<typeof BroadcastPhotoRequestFinishedSchema>;

let test: TestBroker;
let printer: TestPrinter;
let connection: NatsConnection;
/**
 * Holds just what `openPrinterAccess` calls when a connection exists. `connection` is read at call
 * time, because `beforeEach` replaces it.
 */
const broker = {
  waitForConnection: async () => connection,
  checkConnection: async () => {},
  getHealth: () => ({ isRealtimeUnavailable: false }),
} as unknown as NatsBrokerConnection;
const takePhoto = (options: TakePhotoOptions) => openPrinterAccess(broker, 'tavocielo', 'ab_12').takePhoto(options);

beforeEach(async () => {
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
  connection = await test.connect();
});

afterEach(() => test.close());

/**
 * Turns a rejection into a value, so that a test can classify it. A photo that succeeds gives a
 * string, which then fails the expectation.
 */
const failureOf = (photo: Promise<unknown>) =>
  photo.then(
    () => 'no failure',
    (error: unknown) => error,
  );

const announce = (finished: Finished) => printer.publish(FINISHED, BroadcastPhotoRequestFinishedSchema, finished);

/** The printer accepts each request under the guid "new", then calls back. */
async function acceptPhotos(accepted: () => void = () => {}) {
  await printer.answer(TAKE_PHOTO, RequestTakePhotoSchema, ReplyTakePhotoSchema, () => {
    // Deferred so that the callback runs after this handler has returned its reply.
    setImmediate(accepted);
    return { reply: { case: 'photoRequestGuid' as const, value: 'new' } };
  });
}

it('gives the photo of its own request, not of an older one', async () => {
  const capturedAt = { seconds: 1_700_000_000n };
  // Both announcements are live and the older one comes first, so taking simply the first would
  // give the wrong image.
  await acceptPhotos(async () => {
    await announce({ photoRequestGuid: 'old', result: { case: 'photo', value: { image: { ...IMAGE, name: 'old' } } } });
    await announce({ photoRequestGuid: 'new', result: { case: 'photo', value: { image: IMAGE, capturedAt } } });
  });

  const photo = await takePhoto({ timeoutMs: 4000 });

  // The protobuf seconds become milliseconds: 1,700,000,000 s is 1,700,000,000,000 ms.
  expect(photo).toMatchObject({ image: IMAGE, capturedAt: new Date(1_700_000_000_000) });
});

it('does not take the end of another request for its own, while it waits', async () => {
  const [old, own] = ['old', 'new'].map((guid) =>
    create(BroadcastPhotoRequestFinishedSchema, { photoRequestGuid: guid }),
  );
  const waiter = new PhotoRequestWaiter();
  const finished = waiter.wait('new', 4000);
  waiter.observe('old', old!);
  waiter.observe('new', own!);
  // Compares identity: the waiter must hand back the very message observed under "new".
  expect(await finished).toBe(own);
});

it('asks for one photo, although the reply gets lost', async () => {
  let count = 0;
  await printer.answer(TAKE_PHOTO, RequestTakePhotoSchema, ReplyTakePhotoSchema, () => {
    count += 1;
    // The request reaches the handler, but no reply goes out. That is a time-out, not an
    // undelivered request, so the retry rule must not ask again.
    return null;
  });
  expect(classifyRpcFailure(await failureOf(takePhoto({ timeoutMs: 100 })))).toBe('timeout');
  expect(count).toBe(1);
});

describe('without a reply', () => {
  const photoOf = (guid: string): Finished => ({
    photoRequestGuid: guid,
    result: { case: 'photo', value: { image: { ...IMAGE, name: guid } } },
  });
  // Carries no photo, so it must not end the wait for the first one.
  const failed: Finished = { photoRequestGuid: 'other', result: { case: 'failure', value: {} } };

  afterEach(() => jest.useRealTimers());

  /** Asks for a photo whose reply waits until it is called for. */
  async function askInVain() {
    let reply = () => {};
    const heard = new Promise<void>((resolve) => {
      printer.connection.subscribe(`velmarin.devlane.tavocielo.ab_12.v1.protobuf.${TAKE_PHOTO}`, {
        callback: (_error, message) => {
          const answer = create(ReplyTakePhotoSchema, { reply: { case: 'photoRequestGuid', value: 'new' } });
          reply = () => void message.respond(toBinary(ReplyTakePhotoSchema, answer));
          resolve();
        },
      });
    });
    // The broker must know the subscription before the request is sent, or the request would find
    // no responder.
    await printer.connection.flush();
    // Faked only once the printer listens. The three exceptions stay real, so that network traffic
    // goes on while the timers stand still.
    jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
    const photo = takePhoto({ timeoutMs: 60_000 });
    // From here on `reply` holds the answer to a request that has truly arrived.
    await heard;
    return { photo, reply: () => reply() };
  }

  it('takes the first photo that the printer announces, and no failure or older photo for it', async () => {
    await printer.retain(FINISHED);
    // Announced before `takePhoto` subscribes, so only the broker's memory holds it. Retained
    // photos do not count as a substitute for a late reply.
    await announce(photoOf('old'));
    const { photo } = await askInVain();
    await announce(failed);
    await announce(photoOf('new'));
    await announce(photoOf('later'));
    // Makes sure that the announcements have reached the client before the clock moves.
    await connection.flush();
    // Enough to pass the reply limit, after which the first live photo is accepted. "new" came
    // before "later", and a deferred keeps its first value.
    await jest.advanceTimersByTimeAsync(3000);
    await expect(photo).resolves.toMatchObject({ image: { name: 'new' } });
  });

  it('goes on waiting for it, and then for its own photo', async () => {
    const { photo, reply } = await askInVain();
    // The reply is now late, but no photo has come and the 60 seconds are not over, so the request
    // is still open.
    await jest.advanceTimersByTimeAsync(10_000);
    reply();
    // The two flushes carry the reply to the broker and on to the client. Without them the photo
    // "other" could arrive first and be taken as the substitute.
    await printer.connection.flush();
    await connection.flush();
    await announce(photoOf('other'));
    await announce(photoOf('new'));
    await expect(photo).resolves.toMatchObject({ image: { name: 'new' } });
  });
});

it('takes a photo whose announcement only the broker remembers', async () => {
  const photo: Finished = { photoRequestGuid: 'new', result: { case: 'photo', value: { image: IMAGE } } };
  await printer.retain(FINISHED);
  // Published before anybody subscribes, so the live subscription misses it and the read of
  // retained broadcasts has to find it.
  await announce(photo);
  await acceptPhotos();
  await expect(takePhoto({ timeoutMs: 4000 })).resolves.toMatchObject({
    capturedAt: null,
  });
});

// A reported failure counts as a refusal. An image without a bucket, or no result at all, gives
// `AssetMissingError`, which the classification does not know.
it.each<[string, Finished['result'], string]>([
  ['the printer fails', { case: 'failure', value: { replyError: ReplyError.REQUEST_FAILURE } }, 'rejected'],
  ['the photo has no place', { case: 'photo', value: { image: { name: 'p.jpg' } } }, 'unknown'],
  ['there is no photo', undefined, 'unknown'],
])('fails when %s', async (_case, result, cause) => {
  await acceptPhotos(() => void announce({ photoRequestGuid: 'new', result }));

  const failure = await failureOf(takePhoto({ timeoutMs: 4000 }));

  expect(classifyRpcFailure(failure)).toBe(cause);
  expect(failure instanceof AssetMissingError).toBe(cause === 'unknown');
});

it('fails as a time-out when the printer never finishes', async () => {
  await acceptPhotos();

  // The reply comes in time, so these 300 ms run out in the second wait, the one for the end of
  // the photo.
  const failure = await failureOf(takePhoto({ timeoutMs: 300 }));

  expect(classifyRpcFailure(failure)).toBe('timeout');
  expect(String(failure)).toBe('TimeoutError: Photo request new not finished within 300ms');
});

it('ends at once when the link is lost while it waits', async () => {
  await acceptPhotos(() => void test.broker.stop('SIGKILL'));

  // The 60 seconds exceed Jest's limit of 20, so the test can pass only if the lost link itself
  // ends the wait.
  const failure = await failureOf(takePhoto({ timeoutMs: 60_000 }));

  expect(classifyRpcFailure(failure)).toBe('offline');
});

it('ends when the caller gives up, also on a link that no longer answers', async () => {
  const giveUp = new AbortController();
  // Stops the broker process without closing the connection, so nothing but the caller's signal
  // can end the wait early.
  test.broker.signal('SIGSTOP');

  const photo = takePhoto({ timeoutMs: 60_000, signal: giveUp.signal });
  setImmediate(() => giveUp.abort());

  await expect(photo).rejects.toThrow(AbortedError);
});
