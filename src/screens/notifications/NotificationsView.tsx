import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { usePrinters } from '../../printer/choice/printersQuery';
import { restPrinterLoadContext } from '../../printer/printerLoadContext';
import { mediaPhase } from '../../printer/useRealtimeScreenLoad';
import { EVENTS_KEY, useEvents, useUnreadEvents } from '../../skyhub/events';
import { useMyGroupInvites } from '../../skyhub/invites';
import type { PhaseTable } from '../../telemetry/requestPhases';
import { useScreenLoad } from '../../telemetry/screenLoad';
import { EmptyState } from '../../ui/EmptyState';
import { FailedState } from '../../ui/FailedState';
import { Icon } from '../../ui/Icon';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import type { TrayHandle } from '../../ui/popup/FilterTray';
import { useThemeColors } from '../../ui/theme/themeStore';
import { EventList } from './EventList';
import { listedEvents } from './eventSections';
import { NotificationsHeader, type NotificationsTab } from './NotificationsHeader';
import { PrintersFilterSheet } from './PrintersFilterSheet';

const LOAD_PHASES: PhaseTable = {
  events: { kind: 'rest', key: EVENTS_KEY[0] },
  thumbnails: mediaPhase(),
};

const NO_PRINTERS: ReadonlySet<string> = new Set();

interface NotificationsViewProps {
  /** The current printer, or null when there is none. */
  serial: string | null;
  onScreen: boolean;
  /** Loads nothing yet. */
  deferred?: boolean;
  /** What floats over its top and bottom. */
  insets: { top: number; bottom: number };
  onBack?: () => void;
}

export function NotificationsView({ serial, onScreen, deferred = false, insets, onBack }: NotificationsViewProps) {
  const { background } = useThemeColors();
  const [tab, setTab] = useState<NotificationsTab>('current');
  const [selected, setSelected] = useState(NO_PRINTERS);
  const filterSheet = useRef<TrayHandle>(null);
  const { data: unread = [] } = useUnreadEvents();
  const filter = tab === 'all' ? selected : NO_PRINTERS;
  // the service can tell the events of one printer from the others, not those of two
  const asked = tab === 'current' ? serial : filter.size === 1 ? [...filter][0]! : null;

  return (
    <View style={[styles.view, { backgroundColor: background }]} testID="notifications-screen">
      <NotificationsHeader
        tab={tab}
        onTabChange={setTab}
        unread={{
          current: serial !== null && unread.some(({ printer }) => printer === serial),
          all: unread.length > 0,
        }}
        onOpenFilter={() => filterSheet.current?.present()}
        isFiltered={filter.size > 0}
        onBack={onBack}
        topPad={insets.top}
      />
      <Events
        key={`${tab} ${[...filter].join(' ')}`}
        printer={asked}
        hasScope={tab === 'all' || serial !== null}
        filter={filter}
        onScreen={onScreen}
        deferred={deferred}
        bottomPad={insets.bottom}
      />
      <PrintersFilterSheet sheetRef={filterSheet} selected={selected} onApply={setSelected} />
    </View>
  );
}

interface EventsProps {
  /** Whose events the service is asked for; null for those of all printers. */
  printer: string | null;
  /** False when the current printer's events are wanted, and there is no such printer. */
  hasScope: boolean;
  filter: ReadonlySet<string>;
  onScreen: boolean;
  deferred: boolean;
  bottomPad: number;
}

/** The events of one choice of printers. With another choice it starts anew. */
function Events({ printer, hasScope, filter, onScreen, deferred, bottomPad }: EventsProps) {
  const { t } = useTranslation();
  const {
    data: known,
    dataUpdatedAt,
    error,
    isFetching,
    refetch,
  } = useEvents(printer, { isSeen: hasScope && onScreen });
  const printers = usePrinters();
  // what another list has loaded must not be drawn here before anybody looks
  const data = deferred ? undefined : known;
  const events = useMemo(() => (hasScope && data ? listedEvents(data.results, filter) : []), [data, filter, hasScope]);
  // without the list of printers, nobody knows whether there is a current one
  const needed = hasScope ? { data, error, isFetching, refetch } : printers;
  const { refetch: reload } = needed;
  const { isFetching: isUnreadLoading, refetch: refreshUnread } = useUnreadEvents({ isSeen: onScreen });
  const refreshInvites = useMyGroupInvites({ enabled: onScreen }).refetch;
  const refresh = useCallback(
    () => Promise.all([reload(), refreshUnread(), refreshInvites()]),
    [reload, refreshUnread, refreshInvites],
  );
  useScreenLoad('notifications', {
    active: onScreen && !deferred,
    ready: needed.data !== undefined && !(hasScope && (isFetching || isUnreadLoading)),
    empty: events.length === 0,
    failReason: needed.error && !needed.data ? 'events_failed' : null,
    cachedContent: data !== undefined,
    phases: LOAD_PHASES,
    context: restPrinterLoadContext(printer, printers.data),
  });

  const texts = !hasScope
    ? { title: t('notifications.emptyNoPrinterTitle'), message: t('notifications.emptyNoPrinterMessage') }
    : filter.size > 0
      ? { title: t('notifications.emptyFilteredTitle'), message: t('notifications.emptyFilteredMessage') }
      : { title: t('notifications.emptyTitle'), message: t('notifications.emptyMessage') };
  const empty =
    !needed.data && !needed.error ? (
      <PrintCardSkeletonList count={6} hasHeading />
    ) : !needed.data ? (
      <FailedState
        title={t('notifications.loadError')}
        isRetrying={needed.isFetching}
        onRetry={() => void reload()}
        name="notifications"
      />
    ) : (
      <EmptyState icon={Icon.Notification} {...texts} testID="notifications-empty" />
    );

  return (
    <EventList
      events={events}
      updatedAt={hasScope ? dataUpdatedAt : 0}
      refreshFailed={hasScope && error !== null && data !== undefined}
      onRefresh={refresh}
      printer={printer}
      nextPage={hasScope ? data?.nextPage : undefined}
      empty={empty}
      bottomPad={bottomPad}
    />
  );
}

const styles = StyleSheet.create({ view: { flex: 1 } });
