import { jetstreamManager } from '@nats-io/jetstream';
import { errors } from '@nats-io/nats-core';

import { BroadcastFavoritesUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import { BroadcastResinVolumeUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_resin_volume_updated_pb';
import { BroadcastStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_status_updated_pb';
import { Status_UserFacingState as State } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { commonSubjectPattern, fetchLastBroadcasts, subscribeBroadcastsCore } from './broadcasts';
import { isConnectionTeardownError, isPermissionViolationError } from '../broker/brokerErrors';
import { broadcastsFor } from '../services/modelServices';
import { getJetStreamDomain, SubjectRouting } from '../services/subjects';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

const STATUS = 'general.broadcast.status_updated';
const FAVORITES = 'jobs.broadcast.favorites_updated';
const VOLUME = 'physical.broadcast.resin_volume_updated';
const GARBAGE = Uint8Array.of(0x12, 0xff);

jest.setTimeout(20_000); // a busy machine starts brokers slowly

const { broadcastMeta } = broadcastsFor('tavocielo');
const params = new SubjectRouting('ab_12').toSubjectParams();

it.each([
  [[], null],
  [['a.b.c'], 'a.b.c'],
  [['a.jobs.updated', 'a.history.updated'], 'a.*.updated'],
  [['a.b.c', 'a.x.c', 'a.b.y'], 'a.*.*'],
  [['a.b', 'a.b.c'], null],
])('%j have the pattern %j', (subjects, pattern) => {
  expect(commonSubjectPattern(subjects)).toBe(pattern);
});

describe('with a broker', () => {
  let test: TestBroker;
  let printer: TestPrinter;

  beforeEach(async () => {
    test = await startTestBroker();
    printer = await test.startPrinter('tavocielo', 'ab_12');
  });

  afterEach(() => test.close());

  function jsm(connection: Parameters<typeof jetstreamManager>[0], timeout = 5000) {
    return jetstreamManager(connection, { domain: getJetStreamDomain('ab_12', 'tavocielo'), checkAPI: false, timeout });
  }

  it('hands each wanted broadcast to its handler, and passes over the others and bad ones', async () => {
    const connection = await test.connect();
    const heard: unknown[] = [];
    const onMessageError = jest.fn();
    const done = new Promise<void>((resolve) => {
      const subscription = subscribeBroadcastsCore(
        connection,
        params,
        broadcastMeta,
        {
          statusUpdated: ({ status }) => heard.push(status?.userFacingState),
          favoritesUpdated: ({ favoriteJobGuids }) => {
            heard.push(favoriteJobGuids);
            resolve();
          },
          deviceAppearanceUpdated: () => heard.push('no such broadcast on this model'),
        },
        { onMessageError },
      );
      void subscription.ready.then(async () => {
        await printer.publish(VOLUME, BroadcastResinVolumeUpdatedSchema, { volumeML: 5 });
        await printer.publish(STATUS, BroadcastStatusUpdatedSchema, { status: { userFacingState: State.PRINTING } });
        await printer.publishBytes(STATUS, GARBAGE);
        await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['j1'] });
      });
    });
    await done;

    expect(heard).toEqual([State.PRINTING, ['j1']]);
    expect(onMessageError).toHaveBeenCalledTimes(1);
  });

  it('ends when the link is lost, also before the broker has confirmed the subscription', async () => {
    const connection = await test.connect();
    const failures: unknown[] = [];
    const subscribe = () =>
      subscribeBroadcastsCore(
        connection,
        params,
        broadcastMeta,
        { statusUpdated: () => {} },
        {
          onError: (error) => failures.push(error),
        },
      );
    await subscribe().ready;
    jest.spyOn(connection, 'flush').mockReturnValue(new Promise(() => {}));
    const unconfirmed = subscribe();
    test.broker.signal('SIGKILL');

    const failure: unknown = await unconfirmed.ready.catch((error: unknown) => error);
    expect([failure, ...failures].map(isConnectionTeardownError)).toEqual([true, true, true]);
  });

  it('reports a refused subscription once and can be ended before it is ready', async () => {
    const connection = await test.connect();
    const other = new SubjectRouting('not_mine').toSubjectParams();
    const refusal = await new Promise((resolve) => {
      subscribeBroadcastsCore(connection, other, broadcastMeta, { statusUpdated: () => {} }, { onError: resolve });
    });
    expect(isPermissionViolationError(refusal)).toBe(true);

    const onError = jest.fn();
    const ended = subscribeBroadcastsCore(connection, params, broadcastMeta, { statusUpdated: () => {} }, { onError });
    ended.unsubscribe();
    await expect(ended.ready).rejects.toMatchObject({
      name: 'AbortError',
      message: 'unsubscribed before setup completed',
    });
    expect(onError).not.toHaveBeenCalled();
  });

  it.each([
    ['reads retained values', true, false, []],
    ['asks again for those that do not come in time', true, true, []],
    ['finds out once that they are not read directly', false, false, [STATUS, FAVORITES, VOLUME]],
  ])('%s, and tells an empty, a broken and a missing one apart', async (_case, isDirect, isLate, otherwise) => {
    await Promise.all([STATUS, FAVORITES, VOLUME].map((tail) => printer.retain(tail, isDirect)));
    await printer.publish(STATUS, BroadcastStatusUpdatedSchema, { status: { userFacingState: State.PAUSED } });
    await printer.publishBytes(VOLUME, GARBAGE);
    const connection = await test.connect();
    const statuses: unknown[] = [];
    const onMessageError = jest.fn();
    const finished: Record<string, unknown> = {};

    const manager = jsm(connection, isLate ? 5000 : 200);
    const asked = jest.spyOn((await manager).streams, 'getMessage');
    const indirect = new Set<string>();
    let late = isLate ? 4 : 0;
    const inTime = <T>(answer: Promise<T>) => {
      answer.catch(() => {}); // the connection is closed before the last one
      return late-- > 0 ? Promise.reject(new errors.TimeoutError()) : answer;
    };

    const outcomes = await fetchLastBroadcasts(
      manager,
      params,
      broadcastMeta,
      {
        statusUpdated: ({ status }) => statuses.push(status?.userFacingState),
        favoritesUpdated: () => {},
        resinVolumeUpdated: () => {},
        settingsCameraUpdated: () => {},
      },
      {
        inTime,
        indirect,
        onMessageError,
        onRead: (key) => (ok, bytes) => (finished[key] = { ok, bytes }),
      },
    );

    expect(statuses).toEqual([State.PAUSED]);
    expect(outcomes.map(({ key, status }) => [key, status])).toEqual([
      ['statusUpdated', 'delivered'],
      ['favoritesUpdated', 'empty'],
      ['resinVolumeUpdated', 'broken'],
      ['settingsCameraUpdated', 'missing'],
    ]);
    expect(outcomes.at(-1)!.subject).toBe(
      'velmarin.devlane.tavocielo.ab_12.v1.protobuf.settings.broadcast.camera_updated',
    );
    expect(onMessageError).toHaveBeenCalledTimes(1);
    expect(asked).toHaveBeenCalledTimes(otherwise.length);
    expect([...indirect].map((subject) => subject.split('.protobuf.')[1])).toEqual(otherwise);
    expect(finished).toMatchObject({ statusUpdated: { ok: true, bytes: 4 }, settingsCameraUpdated: { ok: true } });
  });

  it('fails the whole read when the broker refuses it', async () => {
    const connection = await test.connect();
    const finish = jest.fn();
    const other = new SubjectRouting('not_mine').toSubjectParams();
    const manager = jetstreamManager(connection, { domain: 'prod-tavocielo-not_mine', checkAPI: false });
    const reading = fetchLastBroadcasts(
      manager,
      other,
      broadcastMeta,
      { statusUpdated: () => {} },
      {
        onRead: () => finish,
      },
    );

    expect(isPermissionViolationError(await reading.catch((error: unknown) => error))).toBe(true);
    expect(finish.mock.calls).toEqual([[false]]);
  });
});
