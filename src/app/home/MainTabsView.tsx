import { useIsFocused, useNavigation } from '@react-navigation/native';
import { createElement, memo, useCallback, useEffect, useMemo, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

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
import { Pager, type PagerDrawer } from '../../ui/pager/Pager';
import { MAIN_TAB_BAR_PILL_H, MainTabBar } from '../../ui/pager/MainTabBar';
import { useHardwareBack } from '../../ui/useHardwareBack';
import { ErrorBoundary } from '../navigation/ErrorBoundary';
import { DRAWER, type HomePaneProps, PANES } from './panes';
import type { HomePlace } from './useHomePlace';

/** The panes of the current printer, side by side under the floating bars, and the drawer. */
export function MainTabsView({ serial, place }: { serial: string; place: HomePlace }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const { index, setIndex, isDrawerOpen, setDrawerOpen, showPrinter } = place;
  const pane = PANES[index]!;
  const { editing, setEditing } = useEditing(isFocused && !isDrawerOpen ? pane.key : null);
  const insets = usePaneInsets();
  const drawer = useHomeDrawer(serial, place);
  const tabs = useMemo(() => PANES.map(({ label, ...tab }) => ({ ...tab, label: label(t) })), [t]);
  const openDrawer = useCallback(() => setDrawerOpen(true), [setDrawerOpen]);
  const openProfile = useCallback(() => navigation.navigate('Profile'), [navigation]);
  const openTimelapses = useCallback(() => navigation.navigate('Timelapses'), [navigation]);

  useHardwareBack(() => {
    if (!isFocused) return false;
    if (editing) setEditing(false);
    else if (isDrawerOpen) setDrawerOpen(false);
    else if (pane.key !== 'printer') showPrinter();
    else return false;
    return true;
  });
  useEffect(() => {
    if (isFocused) trackEvent(AnalyticsEvent.MainTabViewed, { tab: pane.key, serial });
  }, [isFocused, pane.key, serial]);
  useEffect(() => {
    if (!isFocused || pane.key !== 'printer') return undefined;
    setDashboardSerialOnScreen(serial);
    return () => setDashboardSerialOnScreen(null);
  }, [isFocused, pane.key, serial]);

  return (
    <Pager
      drawer={drawer}
      index={index}
      onDragStart={() => setEditing(false)}
      onIndexChange={setIndex}
      panes={PANES.map(({ key }) => ({
        key,
        render: ({ isInFront, wasInFront }) => (
          <IsSeen value={isFocused && isInFront && !isDrawerOpen}>
            <HomePane
              name={key}
              serial={serial}
              onScreen={isFocused && isInFront}
              deferred={!wasInFront}
              insets={insets}
              editing={editing && isInFront}
              onEditingChange={setEditing}
            />
          </IsSeen>
        ),
      }))}
      subject={serial}
      testID="printer-view-screen"
    >
      <EdgeLight hidden={isDrawerOpen} />
      <PrinterAppBar onAccountPress={openProfile} onTimelapsesPress={openTimelapses} onPrinterNamePress={openDrawer} />
      {PANES.length > 1 && <MainTabBar index={index} isVisible={!editing} onSelect={setIndex} tabs={tabs} />}
    </Pager>
  );
}

interface NamedPaneProps extends HomePaneProps {
  name: (typeof PANES)[number]['key'];
}

/** A pane that cannot be drawn breaks alone, so that the user can still choose another printer. */
const HomePane = memo(function HomePane({ name, ...props }: NamedPaneProps) {
  const { getComponent } = PANES.find(({ key }) => key === name)!;
  return <ErrorBoundary name={`Home ${name}`}>{createElement(getComponent(), props)}</ErrorBoundary>;
});

function usePaneInsets(): HomePaneProps['insets'] {
  const { top, bottom } = useSafeAreaInsets();
  return useMemo(
    () => ({
      top: topGap(top) + PRINTER_APP_BAR_PILL_H + PRINTER_APP_BAR_GAP,
      bottom: mainTabBarBottomGap(bottom) + (PANES.length > 1 ? MAIN_TAB_BAR_PILL_H : 0) + PRINTER_APP_BAR_GAP,
    }),
    [top, bottom],
  );
}

/** The user edits the list of a pane until he leaves it, for whatever. `pane` is null while something covers it. */
function useEditing(pane: string | null) {
  const [editing, setEditing] = useState(false);
  const [lastPane, setLastPane] = useState(pane);
  if (pane !== lastPane) {
    setLastPane(pane);
    setEditing(false);
  }
  return { editing, setEditing };
}

/** The drawer, which opens by itself to reveal a newly paired printer. */
function useHomeDrawer(serial: string, { isDrawerOpen, setDrawerOpen }: HomePlace): PagerDrawer {
  const { t } = useTranslation();
  const { selectPrinter, pairedReveal, clearPairedReveal } = useCurrentPrinterCtx();
  useEffect(() => {
    if (pairedReveal) setDrawerOpen(true);
  }, [pairedReveal, setDrawerOpen]);
  useEffect(() => (isDrawerOpen ? clearPairedReveal : undefined), [clearPairedReveal, isDrawerOpen]);

  const { getComponent } = DRAWER;
  const close = () => setDrawerOpen(false);
  const select = (chosen: string) => {
    if (chosen !== serial) {
      trackEvent(AnalyticsEvent.PrinterSwitched, { serial: chosen, previous_serial: serial });
      setNextScreenLoadTrigger('printer_switch');
      selectPrinter(chosen);
    }
    close();
  };
  return {
    isOpen: isDrawerOpen,
    onOpenChange: setDrawerOpen,
    closeLabel: t('filterTray.close'),
    render: (state) => createElement(getComponent(), { ...state, onSelect: select, onClose: close }),
  };
}
