/*
 * Tests the home screen in a real navigation stack, with sample panes and a sample drawer in place
 * of the real ones. Each sample prints its props and its own state as JSON, which `tell` reads
 * back, so a test can see both what a pane was given and whether it was mounted anew. Time runs on
 * fake timers, and `pass` moves them on within `act`. The analytics calls are recorded by a mock
 * that is cleared before each test.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { BackHandler, DeviceEventEmitter, Text } from 'react-native';
import { useStore } from 'zustand';

import { getDashboardSerialOnScreen } from '../../notifications/dashboardOnScreen';
import { CurrentPrinterContext, type CurrentPrinterValue } from '../../printer/choice/CurrentPrinter';
import { trackEvent } from '../../telemetry/analytics';
import { isDrawerOpen } from '../../ui/pager/drawer';
import { renderInApp } from '../../ui/testing';
import { navigationRef } from '../navigation/navigationRef';
import { MainTabsView } from './MainTabsView';
import type { HomeDrawerProps, HomePaneProps } from './panes';
import { useHomePlace } from './useHomePlace';

// Jest lifts this call above the imports, so the factory has to fetch Text itself.
jest.mock('../../screens/printer/PrinterAppBar', () => {
  const { Text: MockText } = jest.requireActual<typeof import('react-native')>('react-native');
  return {
    PrinterAppBar: ({ onPrinterNamePress }: { onPrinterNamePress: () => void }) => (
      <MockText onPress={onPrinterNamePress} testID="printer-name" />
    ),
  };
});
jest.mock('../../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../../telemetry/analytics'),
  trackEvent: jest.fn(),
}));
jest.mock('./panes', () => ({
  PANES: ['jobs', 'printer', 'notifications'].map((key) => ({
    key,
    icon: '',
    label: () => key,
    // Reads `mockPanes` only when a pane is drawn. The object is filled further down, and would
    // not exist yet if the factory read it at once.
    getComponent: () => mockPanes[key],
  })),
  DRAWER: { getComponent: () => mockPanes.drawer },
}));

/** A pane that says what it was given, and counts what the user has done in it. */
const samplePane = (name: string) =>
  function SamplePane({ serial, onScreen, deferred, editing, onEditingChange }: HomePaneProps) {
    // Lives as long as the mounted pane: a count that is back at 0 proves that the pane was made
    // anew.
    const [presses, setPresses] = useState(0);
    const state = { serial, onScreen, deferred, editing, presses };
    return (
      <Text
        onPress={() => {
          setPresses(presses + 1);
          onEditingChange(true);
        }}
        testID={name}
      >
        {JSON.stringify(state)}
      </Text>
    );
  };

function SampleDrawer({ drawer, onSelect }: HomeDrawerProps) {
  const isOpen = useStore(drawer, isDrawerOpen);
  // Counts the choices, to show that the drawer keeps its state when the printer changes.
  const [chosen, setChosen] = useState(0);
  return (
    <Text
      onPress={() => {
        setChosen(chosen + 1);
        onSelect('B');
      }}
      testID="drawer"
    >
      {JSON.stringify({ isOpen, chosen })}
    </Text>
  );
}

/**
 * Jest lets a lifted factory refer to an outer variable only if its name begins with "mock".
 */
const mockPanes: Record<string, unknown> = {
  jobs: samplePane('jobs'),
  printer: samplePane('printer'),
  notifications: samplePane('notifications'),
  drawer: SampleDrawer,
};

const Stack = createNativeStackNavigator();
const clearPairedReveal = jest.fn();

function Home() {
  const [serial, selectPrinter] = useState('A');
  const [pairedReveal, reveal] = useState<CurrentPrinterValue['pairedReveal']>();
  // Holds only what MainTabsView reads from the context. As `clearPairedReveal` is a mock, the
  // reveal stays set after the drawer has closed.
  const value = { selectPrinter, pairedReveal, clearPairedReveal } as unknown as CurrentPrinterValue;
  return (
    <CurrentPrinterContext.Provider value={value}>
      <MainTabsView serial={serial} place={useHomePlace(serial)} />
      <Text onPress={() => reveal({ serial: 'C', nonce: 1 })} testID="pair" />
    </CurrentPrinterContext.Provider>
  );
}

/**
 * Hidden elements count as well, since a pane beside the front one or under the drawer may be
 * hidden from accessibility.
 */
const tell = (testID: string): unknown =>
  JSON.parse(String(screen.getByTestId(testID, { includeHiddenElements: true }).props.children));
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID, { includeHiddenElements: true }));
const pass = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
const openDrawer = async () => {
  await press('printer-name');
  await pass(500);
};
/**
 * Emits the event that BackHandler listens to on Android, so the handlers run as after a press of
 * the back button.
 */
const goBack = () => act(async () => DeviceEventEmitter.emit('hardwareBackPress'));
/**
 * A call with another event name gives an empty array, which flatMap drops. What remains is the
 * tabs in the order they were viewed.
 */
const viewed = () =>
  jest
    .mocked(trackEvent)
    .mock.calls.flatMap(([name, properties]) => (name === 'main_tab_viewed' ? [properties?.tab] : []));

beforeEach(async () => {
  // Comes before the rendering, so that timers started by the first render are fake as well.
  jest.useFakeTimers();
  jest.clearAllMocks();
  await renderInApp(
    <NavigationContainer ref={navigationRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="Home" component={Home} />
        <Stack.Screen name="Profile">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );
  await pass(50);
});
afterEach(() => jest.useRealTimers());

it('shows another printer from its own pane on, with the same drawer', async () => {
  await press('main-tab-0');
  await press('jobs');
  await openDrawer();
  expect(tell('drawer')).toEqual({ isOpen: true, chosen: 0 });
  await press('drawer');
  expect(tell('drawer')).toEqual({ isOpen: false, chosen: 1 });
  // The tap on the jobs pane had left the user there; the new serial alone brings the printer pane
  // to the front.
  expect(tell('printer')).toMatchObject({ serial: 'B', onScreen: true, presses: 0 });
  expect(trackEvent).toHaveBeenCalledWith('printer_switched', { serial: 'B', previous_serial: 'A' });

  // the panes beside it come when the drawer has gone
  expect(screen.queryByTestId('jobs', { includeHiddenElements: true })).toBeNull();
  await pass(1000);
  await pass(1000);
  // The pane had one press under printer A and was being edited. Under B it starts from nothing,
  // and is deferred because it has not been in front yet.
  expect(tell('jobs')).toEqual({ serial: 'B', onScreen: false, deferred: true, editing: false, presses: 0 });
});

it('goes back from editing to the pane, from there to the printer, and then out', async () => {
  // BackHandler calls exitApp when no handler takes the press, so this spy shows when the home
  // screen lets one through.
  const leave = jest.spyOn(BackHandler, 'exitApp').mockImplementation();
  await press('main-tab-0');
  await press('jobs');
  expect(tell('jobs')).toMatchObject({ editing: true });
  await goBack();
  expect(tell('jobs')).toMatchObject({ editing: false, onScreen: true });
  await goBack();
  expect(tell('printer')).toMatchObject({ onScreen: true });
  await openDrawer();
  // The printer pane is in front and nothing is edited, so this press has only the drawer to
  // close.
  await goBack();
  expect(tell('drawer')).toMatchObject({ isOpen: false });
  expect(leave).not.toHaveBeenCalled();
  await goBack();
  expect(leave).toHaveBeenCalledTimes(1);
});

it('leaves the way back alone while another screen covers it, and ends the editing', async () => {
  await press('main-tab-0');
  await press('jobs');
  await act(async () => navigationRef.navigate('Profile'));
  expect(tell('jobs')).toMatchObject({ editing: false, onScreen: false });
  await goBack();
  expect(navigationRef.getCurrentRoute()?.name).toBe('Home');
  // Still the jobs pane: had the home screen taken the press, it would have moved to the printer.
  expect(tell('jobs')).toMatchObject({ onScreen: true });
});

it('tells which pane is looked at, also after a return, and whose printer page', async () => {
  expect(getDashboardSerialOnScreen()).toBe('A');
  await press('main-tab-2');
  expect(getDashboardSerialOnScreen()).toBeNull();
  await act(async () => navigationRef.navigate('Profile'));
  await act(async () => navigationRef.goBack());
  // The first comes from the mount, the second from the tab, and the third from the return.
  // Leaving for Profile adds none.
  expect(viewed()).toEqual(['printer', 'notifications', 'notifications']);
});

it('opens the drawer to reveal a new printer, and is done with that when it closes', async () => {
  await press('pair');
  expect(tell('drawer')).toMatchObject({ isOpen: true });
  expect(clearPairedReveal).not.toHaveBeenCalled();
  await press('drawer-close');
  expect(clearPairedReveal).toHaveBeenCalledTimes(1);
});
