/*
 * Renders the broker and printer providers around a small screen and connects them to a real test
 * broker. The single test moves from no printer to a connected one and back, by changing props on
 * the same tree. Render counters show which readers a broadcast touches, and a mount counter shows
 * whether the screen survived.
 */
import { act, configure, render, screen, waitFor } from '@testing-library/react-native';
import { credsAuthenticator, wsconnect } from '@nats-io/nats-core';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { BroadcastFavoritesUpdatedSchema } from '../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import { BroadcastStatusUpdatedSchema } from '../protocol/velmarin/devlane/tavocielo/v1/broadcast_status_updated_pb';
import { Status_UserFacingState as State } from '../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { deviceEnvironment } from './broker/brokerEnvironment';
import { NatsBrokerProvider, useNatsBrokerHealth } from './broker/NatsBrokerProvider';
import { PrinterNatsProvider } from './PrinterNatsProvider';
import { startTestBroker, type TestBroker, type TestPrinter } from './testBroker';
import { useNatsData, useNatsStatus } from './broadcasts/useNatsData';
import { usePrinterLink, type PrinterLink } from './commands/usePrinterLink';

const STATUS = 'general.broadcast.status_updated';
const FAVORITES = 'jobs.broadcast.favorites_updated';

jest.setTimeout(30_000); // a busy machine starts brokers slowly

configure({ asyncUtilTimeout: 10_000 }); // a busy machine starts brokers slowly

let test: TestBroker;
let printer: TestPrinter;
let context: PrinterLink | null;
/**
 * Counted over the whole file, so the test compares against a snapshot and not against zero.
 */
const renders = { status: 0, favorites: 0 };
const mounted = jest.fn();

function StatusReader() {
  renders.status += 1;
  return <Text testID="state">{useNatsStatus()?.userFacingState ?? 'nothing'}</Text>;
}

function FavoritesReader() {
  renders.favorites += 1;
  return <Text testID="favorites">{useNatsData((state) => state.favoriteJobGuids)?.join() ?? 'nothing'}</Text>;
}

function Screen() {
  // The empty dependency list makes this run once per mount, so a second call would mean that the
  // screen was thrown away and rebuilt.
  useEffect(() => mounted(), []);
  const latest = usePrinterLink();
  // Copies the hook's value out of the tree after the commit, where the test can read it.
  useEffect(() => {
    context = latest;
  }, [latest]);
  return (
    <>
      <Text testID="health">{useNatsBrokerHealth().state}</Text>
      <StatusReader />
      <FavoritesReader />
    </>
  );
}

/**
 * A null serial also gives a null model, so the provider sees both or neither.
 */
function App({ brokerUrl, serial }: { brokerUrl: string; serial: string | null }) {
  return (
    <NatsBrokerProvider brokerUrl={brokerUrl} username="ada">
      <PrinterNatsProvider serial={serial} model={serial === null ? null : 'tavocielo'}>
        <Screen />
      </PrinterNatsProvider>
    </NatsBrokerProvider>
  );
}

beforeEach(async () => {
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
  // Only the way to the device is replaced: the connection is opened for real with `wsconnect`.
  jest.spyOn(deviceEnvironment, 'open').mockImplementation((options) => wsconnect(options));
  jest.spyOn(deviceEnvironment, 'appState').mockReturnValue('active');
  // The credentials are created on each call, from the broker that the current test started.
  jest.spyOn(deviceEnvironment, 'authenticate').mockImplementation(async () => ({
    authenticator: credsAuthenticator(new TextEncoder().encode(await test.broker.credentials('ada'))),
    inboxPrefix: '_INBOX.ada',
  }));
});
afterEach(async () => {
  await test.close();
  jest.restoreAllMocks();
});

it('keeps the screen while broker and printer come and go, and renders only the readers of what changed', async () => {
  // Retention has to be on before the first broadcasts, which go out while no app is connected.
  // The values shown later can then come only from the broker's memory.
  await Promise.all([printer.retain(STATUS), printer.retain(FAVORITES)]);
  await printer.publish(STATUS, BroadcastStatusUpdatedSchema, { status: { userFacingState: State.PAUSED } });
  await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['j1'] });

  await render(<App brokerUrl="" serial={null} />);
  expect(screen.getByTestId('health')).toHaveTextContent('disconnected');
  expect(context).toBeNull();

  // The serial is given as "AB-12" but the link must report "ab_12", the form under which the test
  // printer runs.
  await screen.rerender(<App brokerUrl={test.broker.url()} serial="AB-12" />);
  await waitFor(() => expect(screen.getByTestId('state')).toHaveTextContent(String(State.PAUSED)));
  await waitFor(() => expect(screen.getByTestId('favorites')).toHaveTextContent('j1'));
  expect(context).toMatchObject({ natsSerial: 'ab_12', isConnected: true });

  // A copy, because the readers go on changing the same object.
  const before = { ...renders };
  await act(() =>
    printer.publish(STATUS, BroadcastStatusUpdatedSchema, { status: { userFacingState: State.PRINTING } }),
  );
  await waitFor(() => expect(screen.getByTestId('state')).toHaveTextContent(String(State.PRINTING)));
  // Exactly one more render for the reader of the status, and none for the reader of the
  // favorites, although both read from the same store.
  expect(renders).toEqual({ status: before.status + 1, favorites: before.favorites });

  await screen.rerender(<App brokerUrl="" serial={null} />);
  // Checked without `waitFor`: the old printer's state must be gone as soon as the rerender is
  // done.
  expect(screen.getByTestId('state')).toHaveTextContent('nothing');
  // One mount over all three renders: without a printer, with one, and without again.
  expect(mounted).toHaveBeenCalledTimes(1);
});
