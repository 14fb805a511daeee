import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, screen, within } from '@testing-library/react-native';

import { CurrentPrinterContext, type CurrentPrinterValue } from '../../printer/choice/CurrentPrinter';
import { makePrinter, makeRestPrinter, makeStatus } from '../../printer/model/makers';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import type { FilterTrayProps } from '../../ui/popup/FilterTray';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrintersDrawer } from './PrintersDrawer';
import { NatsDrawerStatusManager } from './status/NatsDrawerStatusManager';
import type { StatusEntries } from './status/statusEntries';

jest.mock('../../config', () => ({
  ...jest.requireActual<object>('../../config'),
  NATS_BROKER_URL: 'wss://broker',
}));
jest.mock('../../session/restClient', () => ({ sendRest: () => new Promise(() => {}) }));
jest.mock('./NewPrinterRow', () => {
  const { Text } = jest.requireActual<typeof import('react-native')>('react-native');
  return {
    NewPrinterRow: ({ play, onSettled }: { play: boolean; onSettled: () => void }) => (
      <Text onPress={onSettled} testID="new-printer-row">{`playing: ${play}`}</Text>
    ),
  };
});
jest.mock('../../ui/popup/FilterTray', () => {
  const { Text } = jest.requireActual<typeof import('react-native')>('react-native');
  return {
    FilterTray: ({ children, onApply, onReset, testID }: FilterTrayProps) => (
      <>
        {children}
        <Text onPress={onReset} testID={`${testID}-reset`} />
        <Text onPress={onApply} testID={`${testID}-apply`} />
      </>
    ),
  };
});
const mockDrawn: string[] = [];
jest.mock('./PrintersDrawerItemView', () => {
  const actual = jest.requireActual<typeof import('./PrintersDrawerItemView')>('./PrintersDrawerItemView');
  return {
    PrintersDrawerItemView(props: Parameters<typeof actual.PrintersDrawerItemView>[0]) {
      mockDrawn.push(props.printer.serial);
      return <actual.PrintersDrawerItemView {...props} />;
    },
  };
});

const printer = (serial: string, more: Partial<SkyhubPrinter> = {}) => makePrinter({ serial, alias: serial, ...more });
const SIX = ['Ada', 'Bob', 'Cas', 'Dee', 'Eve', 'Fay'].map((serial) => printer(serial));

async function open(printers: SkyhubPrinter[]) {
  const queryClient = createTestQueryClient();
  queryClient.setQueryData(PRINTERS_KEY, printers);
  let entries: StatusEntries | null = null;
  // the drawer's own manager, which without a link listens to nobody
  jest.spyOn(NatsDrawerStatusManager.prototype, 'setBackground').mockImplementation(function (
    this: NatsDrawerStatusManager,
  ) {
    entries = this.entries;
  });
  const onSelect = jest.fn();
  const drawer = (pairedReveal?: CurrentPrinterValue['pairedReveal'], isOpen = true) => (
    <NavigationContainer>
      <CurrentPrinterContext value={{ currentPrinter: printers[0], pairedReveal } as CurrentPrinterValue}>
        <PrintersDrawer isOpen={isOpen} isVisible={isOpen} wasOpen onSelect={onSelect} onClose={() => {}} />
      </CurrentPrinterContext>
    </NavigationContainer>
  );
  const { rerender } = await renderInApp(drawer(), { queryClient });
  return {
    onSelect,
    reveal: (serial: string, nonce: number) => rerender(drawer({ serial, nonce })),
    close: () => rerender(drawer(undefined, false)),
    reopen: () => rerender(drawer()),
    hear: (serial: string, userFacingState: UserFacingState, lastPrintAt = 0) =>
      act(() => {
        entries!.change(serial, { status: makeStatus({ userFacingState }), phase: 'live', lastPrintAt });
      }),
  };
}

const rows = () => screen.getAllByTestId(/^printer-list-item-[A-Z]/).map(({ props }) => String(props.testID).slice(18));
const row = (serial: string) => within(screen.getByTestId(`printer-list-item-${serial}`));
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));
const search = (words: string) => fireEvent.changeText(screen.getByTestId('printer-search-input'), words);

it('draws again only the row whose printer has spoken', async () => {
  const { hear } = await open(SIX);
  mockDrawn.length = 0;
  await hear('Cas', UserFacingState.READY);
  expect(row('Cas').getByText(/ready to print/i)).toBeOnTheScreen();
  expect(mockDrawn).toEqual(['Cas']);
});

it('offers sort and filters from six printers on, and chooses a printer by a press', async () => {
  const { onSelect } = await open(SIX.slice(1));
  expect(screen.queryByTestId('printers-filter-tag')).toBeNull();
  await search(' CAS');
  expect(rows()).toEqual(['Cas']);
  await press('printer-list-item-Cas');
  expect(onSelect).toHaveBeenCalledWith('Cas');
  await search('nobody');
  expect(screen.getByTestId('printers-drawer-empty')).toBeOnTheScreen();
});

it('searches on while printers may still match a filter', async () => {
  const { hear } = await open([
    ...SIX.slice(0, 2),
    ...Array.from({ length: 4 }, (_, index) => makeRestPrinter({}, { serial: `Rest${index}` })),
  ]);
  await press('printer-filter-status-ready');
  await press('printer-filter-tray-apply');
  expect(screen.getByTestId('printers-drawer-searching')).toBeOnTheScreen();
  expect(screen.queryByTestId('printers-drawer-empty')).toBeNull();
  await hear('Ada', UserFacingState.PRINTING);
  await hear('Bob', UserFacingState.READY);
  expect(rows()).toEqual(['Bob']);
  expect(screen.queryByTestId('printers-drawer-searching')).toBeNull();
});

it('does not reorder the printers under the finger', async () => {
  const { hear, close, reopen } = await open(SIX);
  await hear('Eve', UserFacingState.PRINTING, 5);
  await press('printer-sort-lastUsed');
  await press('printer-sort-tray-apply');
  expect(rows()[0]).toBe('Eve');
  await hear('Dee', UserFacingState.PRINTING, 9);
  expect(rows()[0]).toBe('Eve');
  await close();
  await reopen();
  expect(rows().slice(0, 2)).toEqual(['Dee', 'Eve']);
});

it('shows off each new printer, whatever hid its row', async () => {
  const { reveal } = await open(SIX);
  await search('Ada');
  await reveal('Bob', 1);
  expect(screen.getByTestId('new-printer-row')).toHaveTextContent('playing: true');
  expect(screen.getByTestId('printer-search-input')).toHaveProp('value', '');
  await press('new-printer-row');
  expect(rows()).toEqual(SIX.map(({ serial }) => serial));

  await press('printer-filter-status-error');
  await press('printer-filter-tray-apply');
  await reveal('Bob', 2);
  expect(screen.getByTestId('new-printer-row')).toBeOnTheScreen();
});
