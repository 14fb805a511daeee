/*
 * Draws the home of one printer: a pager with its panes, the app bar, the tab bar and the drawer
 * that lists the printers. The caller owns the index and the drawer's store, while the editing
 * state lives here and ends when the user leaves the pane. Small components and effects subscribe
 * to the drawer's store, so that its movement does not draw the whole view again. A choice in the
 * drawer goes through `select` to `selectPrinter`, and returns from the caller as a new `serial`.
 */
import { useIsFocused, useNavigation } from '@react-navigation/native';
import { createElement, memo, type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { setDashboardSerialOnScreen } from '../../notifications/dashboardOnScreen';
import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { EdgeLight } from '../../screens/printer/edgeLight/EdgeLight';
import { PRINTER_APP_BAR_GAP, PRINTER_APP_BAR_PILL_H } from '../../screens/printer/measures';
import { topGap } from '../../ui/page/pageMeasures';
import { PrinterAppBar } from '../../screens/printer/PrinterAppBar';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { setNextScreenLoadTrigger } from '../../telemetry/screenLoad';
import { mainTabBarBottomGap } from '../../ui/bottomBar';
import { IsSeen } from '../../ui/IsSeen';
import { coverByDrawer, type Drawer, isDrawerOpen, isDrawerOverPanes } from '../../ui/pager/drawer';
import { Pager, type PagerDrawer } from '../../ui/pager/Pager';
import { MAIN_TAB_BAR_PILL_H, MainTabBar } from '../../ui/pager/MainTabBar';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { ErrorBoundary } from '../navigation/ErrorBoundary';
import { DRAWER, type HomeDrawerProps, type HomePaneProps, PANES } from './panes';
import type { HomePlace } from './useHomePlace';

/** The panes of the current printer, side by side under the floating bars, and the drawer. */
export function MainTabsView({ serial, place }: { serial: string; place: HomePlace }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const { index, setIndex, drawer, showPrinter } = place;
  const pane = PANES[index]!;
  // Passing null while another screen is on top makes going there count as leaving the pane, so
  // the editing is over when the user returns.
  const { editing, setEditing } = useEditing(isFocused ? pane.key : null, drawer);
  const insets = usePaneInsets();
  const pagerDrawer = useHomeDrawer(serial, drawer);
  // Only the label changes, from a function to its text. The rest of a pane's entry, `useCount`
  // included, goes to the tab bar as it is.
  const tabs = useMemo(() => PANES.map(({ label, ...tab }) => ({ ...tab, label: label(t) })), [t]);
  const openDrawer = useCallback(() => drawer.setState({ isOpen: true }), [drawer]);
  const openProfile = useCallback(() => navigation.navigate('Profile'), [navigation]);
  const openTimelapses = useCallback(() => navigation.navigate('Timelapses'), [navigation]);

  // Each press undoes one step, the innermost first: from editing in the jobs pane it takes one
  // press to end the editing and a second to reach the printer. The drawer is read at the time of
  // the press, since this component does not subscribe to it. Returning false leaves the press to
  // whoever handles it next.
  useHardwareBack(() => {
    if (editing) setEditing(false);
    else if (drawer.getState().isOpen) drawer.setState({ isOpen: false });
    else if (pane.key !== 'printer') showPrinter();
    else return false;
    return true;
  });
  useEffect(() => {
    // A new printer moves the index in the same render as the serial, so a switch made from the
    // jobs pane reports one view of the printer pane, not two.
    if (isFocused) trackEvent(AnalyticsEvent.MainTabViewed, { tab: pane.key, serial });
  }, [isFocused, pane.key, serial]);
  useEffect(() => {
    if (!isFocused || pane.key !== 'printer') return undefined;
    setDashboardSerialOnScreen(serial);
    // Runs before the effect does so again, and on unmount: going from printer A to B sets A,
    // null, B, and no serial outlives the page.
    return () => setDashboardSerialOnScreen(null);
  }, [isFocused, pane.key, serial]);

  return (
    <Pager
      drawer={pagerDrawer}
      header={
        <PrinterAppBar
          onAccountPress={openProfile}
          onTimelapsesPress={openTimelapses}
          onPrinterNamePress={openDrawer}
        />
      }
      index={index}
      onDragStart={() => setEditing(false)}
      onIndexChange={setIndex}
      panes={PANES.map(({ key }) => ({
        key,
        // Editing is handed only to the pane in front, though the state is one for the whole view.
        // The pane's other props keep their identity between renders, which lets its memo skip the
        // work.
        render: ({ isInFront, wasInFront }) => (
          <BehindDrawer drawer={drawer} isInFront={isFocused && isInFront}>
            <HomePane
              name={key}
              serial={serial}
              onScreen={isFocused && isInFront}
              deferred={!wasInFront}
              insets={insets}
              editing={editing && isInFront}
              onEditingChange={setEditing}
            />
          </BehindDrawer>
        ),
      }))}
      subject={serial}
      testID="printer-view-screen"
    >
      <HomeLight drawer={drawer} />
      {PANES.length > 1 && <MainTabBar index={index} isVisible={!editing} onSelect={setIndex} tabs={tabs} />}
    </Pager>
  );
}

/** The panes are not drawn again when the drawer moves over them. Only what moves in them without an end comes to rest. */
function BehindDrawer({ drawer, isInFront, children }: { drawer: Drawer; isInFront: boolean; children: ReactNode }) {
  // The selector reduces the drawer's state to a boolean, so this draws again only when that
  // changes. `children` is then still the same element, which React does not render anew.
  return <IsSeen value={useStore(drawer, (state) => isInFront && !isDrawerOverPanes(state))}>{children}</IsSeen>;
}

function HomeLight({ drawer }: { drawer: Drawer }) {
  // Subscribes here rather than in MainTabsView, so that opening the drawer redraws the light and
  // not the pager.
  return <EdgeLight hidden={useStore(drawer, isDrawerOpen)} />;
}

interface NamedPaneProps extends HomePaneProps {
  name: (typeof PANES)[number]['key'];
}

/** A pane that cannot be drawn breaks alone, so that the user can still choose another printer. */
const HomePane = memo(function HomePane({ name, ...props }: NamedPaneProps) {
  // The component is fetched while drawing, so a pane's module is not loaded before the pane is
  // needed. Later calls get the same component from the module cache, and the pane keeps its
  // state.
  const { getComponent } = PANES.find(({ key }) => key === name)!;
  return <ErrorBoundary name={`Home ${name}`}>{createElement(getComponent(), props)}</ErrorBoundary>;
});

function usePaneInsets(): HomePaneProps['insets'] {
  const { top, bottom } = useSafeAreaInsets();
  // Keeps one object while the numbers stay the same; a new one each time would defeat the memo of
  // HomePane. With a single pane there is no tab bar, and its height is left out at the bottom.
  return useMemo(
    () => ({
      top: topGap(top) + PRINTER_APP_BAR_PILL_H + PRINTER_APP_BAR_GAP,
      bottom: mainTabBarBottomGap(bottom) + (PANES.length > 1 ? MAIN_TAB_BAR_PILL_H : 0) + PRINTER_APP_BAR_GAP,
    }),
    [top, bottom],
  );
}

/** The user edits the list of a pane until he leaves it, for whatever. `pane` is null while another screen covers it. */
function useEditing(pane: string | null, drawer: Drawer) {
  const [editing, setEditing] = useState(false);
  const [lastPane, setLastPane] = useState(pane);
  // Setting state while rendering makes React start over before it draws the children, so the next
  // pane is never shown with the editing of the last one. From jobs to null and back to jobs, both
  // changes reset it.
  if (pane !== lastPane) {
    setLastPane(pane);
    setEditing(false);
  }
  // The effect returns the unsubscribe function of the store, which React calls as its cleanup.
  useEffect(() => drawer.subscribe(({ isOpen }) => isOpen && setEditing(false)), [drawer]);
  return { editing, setEditing };
}

/** The drawer, which opens by itself to reveal a newly paired printer. */
function useHomeDrawer(serial: string, drawer: Drawer): PagerDrawer {
  const { t } = useTranslation();
  const { selectPrinter, pairedReveal, clearPairedReveal } = useCurrentPrinterCtx();
  useEffect(() => coverByDrawer(drawer), [drawer]);
  useEffect(() => {
    // Depends on the reveal object itself: a new one opens the drawer again, even for the same
    // serial.
    if (pairedReveal) drawer.setState({ isOpen: true });
  }, [drawer, pairedReveal]);
  useEffect(
    () =>
      drawer.subscribe((now, before) => {
        // Compares both states because the store also reports changes that leave `isOpen` as it
        // was. Each way of closing counts: the back button, a choice or the close button.
        if (before.isOpen && !now.isOpen) clearPairedReveal();
      }),
    [clearPairedReveal, drawer],
  );

  const select = useCallback(
    (chosen: string) => {
      // Choosing the printer that is already shown only closes the drawer, without an event or a
      // new load.
      if (chosen !== serial) {
        trackEvent(AnalyticsEvent.PrinterSwitched, { serial: chosen, previous_serial: serial });
        // Set before the switch, so that it is in place when the new printer's panes are drawn.
        setNextScreenLoadTrigger('printer_switch');
        selectPrinter(chosen);
      }
      drawer.setState({ isOpen: false });
    },
    [drawer, selectPrinter, serial],
  );
  return {
    state: drawer,
    label: t('printersSheet.myPrinters'),
    closeLabel: t('filterTray.close'),
    content: <HomeDrawer drawer={drawer} onSelect={select} />,
  };
}

/**
 * Draws again only for another store or another `select`, and `select` changes with the serial.
 */
const HomeDrawer = memo(function HomeDrawer(props: HomeDrawerProps) {
  return createElement(DRAWER.getComponent(), props);
});
