import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';

import { CurrentPrinterContext, type CurrentPrinterValue } from '../../printer/choice/CurrentPrinter';
import { makePrinter, makeRestPrinter, makeStatus } from '../../printer/model/makers';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { PRINTERS_KEY, type SkyhubPrinter } from '../../skyhub/printers';
import { createDrawer } from '../../ui/pager/drawer';
import type { FilterTrayProps } from '../../ui/popup/FilterTray';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { PrintersDrawer } from './PrintersDrawer';
import { NatsDrawerStatusManager } from './status/NatsDrawerStatusManager';
import { natsShownStatus } from './status/drawerStatusEntry';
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
  const drawer = createDrawer();
  const move = (isOpen: boolean) => act(() => drawer.setState({ isOpen, isVisible: isOpen, isFullyOpen: isOpen }));
  const content = (pairedReveal?: CurrentPrinterValue['pairedReveal']) => (
    <NavigationContainer>
      <CurrentPrinterContext value={{ currentPrinter: printers[0], pairedReveal } as CurrentPrinterValue}>
        <PrintersDrawer drawer={drawer} onSelect={onSelect} />
      </CurrentPrinterContext>
    </NavigationContainer>
  );
  const { rerender } = await renderInApp(content(), { queryClient });
  await move(true);
  return {
    onSelect,
    reveal: (serial: string, nonce: number) => rerender(content({ serial, nonce })),
    close: () => move(false),
    reopen: () => move(true),
    hear: (serial: string, userFacingState: UserFacingState, lastPrintAt = 0) =>
      act(() => {
        const status = makeStatus({ userFacingState });
        entries!.change(serial, { status, shown: natsShownStatus(status, null), phase: 'live', lastPrintAt });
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
  expect(await row('Cas').findByText(/ready to print/i)).toBeOnTheScreen();
  expect(mockDrawn).toEqual(['Cas']);
});

it('never shows what a printer does under the name of another one', async () => {
  const farm = Array.from({ length: 60 }, (_, index) => printer(`P${index + 10}`));
  const { hear } = await open(farm);
  const shown = () => rows().filter((serial) => row(serial).queryByTestId('printer-list-item-status'));
  const scrollTo = (y: number) =>
    fireEvent.scroll(screen.getByTestId('printers-drawer-list'), { nativeEvent: { contentOffset: { y } } });
  for (const serial of ['P10', 'P11', 'P12']) await hear(serial, UserFacingState.READY);
  await waitFor(() => expect(shown()).toEqual(['P10', 'P11', 'P12']));

  // the rows of before are now those of other printers
  await scrollTo(3600);
  expect(rows()).toContain('P28');
  expect(rows()).not.toContain('P12');
  expect(shown()).toEqual([]);
  await hear('P11', UserFacingState.PRINTING);
  await hear('P28', UserFacingState.READY);
  await waitFor(() => expect(shown()).toEqual(['P28']));

  await scrollTo(0);
  expect(row('P11').getByText(/printing/i)).toBeOnTheScreen();
  expect(shown()).toEqual(['P10', 'P11', 'P12']);

  // what is found begins at the top
  await scrollTo(3600);
  await search('P');
  expect(rows()).toContain('P10');
  expect(rows()).not.toContain('P28');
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
