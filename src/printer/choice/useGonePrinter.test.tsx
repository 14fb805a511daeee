import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { clearAllStorage, storage } from '../../platform/storage';
import { sendRest } from '../../session/restClient';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { createTestQueryClient } from '../../ui/testing';
import { useRemovePrinter } from '../groups/useRemovePrinter';
import { makePrinter } from '../model/makers';
import { CurrentPrinterContext, useCurrentPrinterCtx } from './CurrentPrinter';
import { initHiddenPrintersStore, resetHiddenPrintersStore, setHiddenPrinters } from './hiddenPrinters';
import { lastActivePrinter } from './lastActivePrinter';
import { useCurrentPrinterValue } from './useCurrentPrinterValue';
import { unreadGonePrinter } from './unreadGonePrinter';
import { useGonePrinter } from './useGonePrinter';

jest.mock('../../session/restClient', () => ({ sendRest: jest.fn() }));

const ALL = ['Adler', 'Dingo', 'Heron'];
const listOf = (names: readonly string[]) => names.map((serial) => makePrinter({ serial, alias: serial }));

/** With the list that the phone remembers from an earlier run, if it remembers one. */
async function open(listed: readonly string[] | null) {
  const client = createTestQueryClient();
  client.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  if (listed) client.setQueryData(PRINTERS_KEY, listOf(listed), { updatedAt: Date.now() - 60_000 });
  await act(() => Promise.all([initHiddenPrintersStore(), lastActivePrinter.init(), unreadGonePrinter.init()]));

  const Provider = ({ children }: { children: ReactNode }) => (
    <CurrentPrinterContext value={useCurrentPrinterValue().value}>{children}</CurrentPrinterContext>
  );
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <Provider>{children}</Provider>
    </QueryClientProvider>
  );
  const { result, unmount } = await renderHook(
    () => ({ printer: useCurrentPrinterCtx(), notice: useGonePrinter(), removal: useRemovePrinter() }),
    { wrapper },
  );
  return { client, result, unmount };
}

const forget = () =>
  act(() => {
    resetHiddenPrintersStore();
    lastActivePrinter.reset();
    unreadGonePrinter.reset();
  });

/** The user looks at Dingo, in a list that his phone remembers from an earlier run. */
async function start() {
  await clearAllStorage();
  await storage.setItemAsync('lastActivePrinterSerial', 'Dingo');
  let app = await open(ALL);
  expect(app.result.current.printer.currentPrinter?.serial).toBe('Dingo');
  return {
    /** The service's list of a moment later. */
    load: (...names: string[]) =>
      act(async () => void app.client.setQueryData(PRINTERS_KEY, listOf(names), { updatedAt: Date.now() + 1000 })),
    choose: (serial: string) => act(async () => app.result.current.printer.selectPrinter(serial)),
    remove: (serial: string) => act(async () => app.result.current.removal.mutate({ groupId: '1', serial })),
    read: () => act(async () => app.result.current.notice.haveRead()),
    async restart(listed: readonly string[] | null) {
      await app.unmount();
      await forget();
      app = await open(listed);
    },
    shown: () => app.result.current.printer.currentPrinter?.serial,
    told: () => app.result.current.notice.gone,
  };
}
type User = Awaited<ReturnType<typeof start>>;

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
afterEach(forget);

test.each<[string, (user: User) => Promise<unknown>, told: string | null, shown: string | undefined]>([
  ['somebody takes it away', ({ load }) => load('Adler', 'Heron'), 'Dingo', 'Adler'],
  ['somebody takes the last one away', ({ load }) => load(), 'Dingo', undefined],
  [
    'the list lacks all of them for a moment',
    async ({ load }) => [await load(), await load('Adler', 'Dingo')],
    null,
    'Dingo',
  ],
  ['somebody takes another one away', ({ load }) => load('Dingo'), null, 'Dingo'],
  [
    'somebody takes it away while the user is away for days',
    async ({ restart, load }) => [await restart(null), await load('Adler', 'Heron')],
    'Dingo',
    'Adler',
  ],
  [
    'the first list after days lacks it by mistake',
    async ({ restart, load }) => [await restart(null), await load('Adler', 'Heron'), await load(...ALL)],
    null,
    'Dingo',
  ],
  [
    'the user has read that his last one is gone, and has another one days later',
    async ({ load, read, restart }) => [await load(), await read(), await restart(null), await load('Heron')],
    null,
    'Heron',
  ],
  [
    'the user removes his last one, and has another one days later',
    async ({ load, remove, restart }) => {
      await load('Dingo');
      await remove('Dingo');
      await restart(null);
      await load('Heron');
    },
    null,
    'Heron',
  ],
  [
    'somebody takes it away days after the user has hidden all',
    async ({ restart, load }) => {
      await act(() => setHiddenPrinters(ALL, true));
      await restart(null);
      await load('Adler', 'Heron');
    },
    null,
    undefined,
  ],
  ['the user hides it', () => act(() => setHiddenPrinters(['Dingo'], true)), null, 'Adler'],
  ['the user removes it', ({ remove }) => remove('Dingo'), null, 'Adler'],
  ['the list lacks it before the removal is answered', removeSlowly, null, 'Adler'],
  [
    'the user chose another one before',
    async ({ choose, load }) => [await choose('Heron'), await load('Heron')],
    null,
    'Heron',
  ],
])('%s', async (_what, happen, told, shown) => {
  const user = await start();
  await happen(user);
  expect([user.told(), user.shown()]).toEqual([told, shown]);
});

const lacksIt = ({ load }: User) => load('Adler', 'Heron');

test.each<[string, (user: User) => Promise<unknown>, shown: string]>([
  ['at once', async () => {}, 'Dingo'],
  ['after a restart', ({ restart }) => restart(['Adler', 'Heron']), 'Dingo'],
  ['after a restart that remembers no list', ({ restart }) => restart(null), 'Dingo'],
  ['after the next one has gone, too', ({ load }) => load('Heron'), 'Dingo'],
  ['when he has read it', ({ read }) => read(), 'Adler'],
  [
    'when he has read it after a restart, before any new list',
    async ({ restart, read }) => [await restart(['Adler', 'Heron']), await read()],
    'Adler',
  ],
  ['when a link that had waited for the list shows another one', ({ choose }) => choose('Heron'), 'Heron'],
])('a list lacks it by mistake, and the next one has it %s', async (_when, happen, shown) => {
  const user = await start();
  await lacksIt(user);
  expect([user.told(), user.shown()]).toEqual(['Dingo', 'Adler']);
  await happen(user);
  await user.load(...ALL);
  expect([user.told(), user.shown()]).toEqual([null, shown]);
  await user.restart(ALL);
  expect([user.told(), user.shown()]).toEqual([null, shown]);
});

test('no printer that he has not chosen takes the place of one that he has, without a word', async () => {
  const user = await start();
  await lacksIt(user);
  await user.choose('Heron');
  await user.load('Adler', 'Dingo');
  expect([user.told(), user.shown()]).toEqual(['Dingo', 'Adler']);
});

test.each(['Dingo', 'null', '123', '"a"', '["a"]', '{"serial":"Dingo"}'])(
  'an earlier build has stored the bare name %s: it is told until it is read',
  async (name) => {
    const user = await start();
    await storage.setItemAsync('gonePrinter', name);
    await user.restart(ALL);
    await user.load(...ALL);
    expect(user.told()).toBe(name);
    await user.read();
    await user.restart(ALL);
    expect(user.told()).toBeNull();
  },
);

async function removeSlowly({ remove, load }: User) {
  let answer = () => {};
  jest.mocked(sendRest).mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve({} as never))));
  await remove('Dingo');
  await load('Adler', 'Heron');
  await act(async () => answer());
}

test('the notice stays until it is read, and tells nothing of a printer that came and went behind it', async () => {
  const user = await start();
  await user.load('Adler', 'Heron');
  await user.load('Heron');
  expect(user.told()).toBe('Dingo');
  await user.read();
  expect([user.told(), user.shown()]).toEqual([null, 'Heron']);
  await user.load('Adler');
  expect(user.told()).toBe('Heron');
});
