import { notifyManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { clearAllStorage } from '../../platform/storage';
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

/** The user looks at Dingo, in a list that his phone remembers from an earlier run. */
async function start() {
  const client = createTestQueryClient();
  client.setQueryDefaults(PRINTERS_KEY, { enabled: false });
  const listOf = (names: string[]) => names.map((serial) => makePrinter({ serial, alias: serial }));
  client.setQueryData(PRINTERS_KEY, listOf(['Adler', 'Dingo', 'Heron']), { updatedAt: Date.now() - 60_000 });
  await clearAllStorage();
  await act(() => Promise.all([initHiddenPrintersStore(), lastActivePrinter.set('Dingo')]));

  const Provider = ({ children }: { children: ReactNode }) => (
    <CurrentPrinterContext value={useCurrentPrinterValue().value}>{children}</CurrentPrinterContext>
  );
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <Provider>{children}</Provider>
    </QueryClientProvider>
  );
  const { result } = await renderHook(
    () => ({ printer: useCurrentPrinterCtx(), notice: useGonePrinter(), removal: useRemovePrinter() }),
    { wrapper },
  );
  expect(result.current.printer.currentPrinter?.serial).toBe('Dingo');
  return {
    /** The service's list of a moment later. */
    load: (...names: string[]) =>
      act(async () => void client.setQueryData(PRINTERS_KEY, listOf(names), { updatedAt: Date.now() + 1000 })),
    choose: (serial: string) => act(async () => result.current.printer.selectPrinter(serial)),
    remove: (serial: string) => act(async () => result.current.removal.mutate({ groupId: '1', serial })),
    read: () => act(async () => result.current.notice.haveRead()),
    shown: () => result.current.printer.currentPrinter?.serial,
    told: () => result.current.notice.gone,
  };
}
type User = Awaited<ReturnType<typeof start>>;

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
afterEach(async () => {
  await act(() => {
    resetHiddenPrintersStore();
    lastActivePrinter.reset();
    unreadGonePrinter.reset();
  });
});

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
