/*
 * Shows the events under headings of time and loads further pages towards the end of the list. The
 * events are flattened into one array of rows, which RowList draws through renderRow. Nearing the
 * end raises the number of events wanted, and the footer loads page after page while there are
 * fewer than that. Rows and callbacks are kept between draws, because the memoised cards are
 * spared only if their props stay the same.
 */
import { memo, type ReactElement, useCallback, useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { useToday } from '../../platform/clock';
import { GroupInvitations } from '../../notifications/GroupInvitations';
import { usePrinterLabels } from '../../printer/choice/printersQuery';
import { PrintCardGroup } from '../../prints/PrintCardGroup';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { isUnread, type SkyhubEvent, useMarkEventAsRead, useMoreEvents } from '../../skyhub/events';
import { RowList } from '../../ui/list/RowList';
import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { scrollPadding } from '../../ui/page/scrollPadding';
import { SectionHeader } from '../../ui/SectionHeader';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { useThemeColors } from '../../ui/theme/themeStore';
import { CacheFreshnessNote, LoadFailure } from './CacheFreshnessNote';
import { groupEventsByTime, type TimeBucket } from './eventSections';
import { NotificationItem } from './NotificationItem';

/** About what a phone shows, and some more. */
const SCREENFUL = 10;

interface EventListProps {
  events: readonly SkyhubEvent[];
  updatedAt: number;
  /**
   * True when the last refresh went wrong; events loaded earlier may still be there.
   */
  refreshFailed: boolean;
  onRefresh: () => Promise<unknown>;
  /** Whose events the service is asked for; null for those of all printers. */
  printer: string | null;
  /** Undefined at the end of the list. */
  nextPage: number | undefined;
  /** Stands in the place of the events while there are none. */
  empty: ReactElement;
  bottomPad: number;
}

/**
 * The two are told apart by the key "heading" alone, so an event must never carry one.
 */
type Row = SkyhubEvent | { heading: TimeBucket };

/**
 * A heading's key is its bucket, which therefore may occur only once in the list.
 */
const keyOf = (row: Row) => ('heading' in row ? row.heading : String(row.id));
const kindOf = (row: Row) => ('heading' in row ? 'heading' : 'event');
/** Of a heading, and of a closed card with a name of one line. */
const usualHeight = (row: Row) => ('heading' in row ? 40 : 96);

export function EventList(props: EventListProps) {
  const { events, updatedAt, refreshFailed, onRefresh, printer, nextPage, empty, bottomPad } = props;
  const { t } = useTranslation();
  // Part of what the rows depend on, so that events move to another heading when the day changes,
  // even if no new ones arrive.
  const today = useToday();
  const rows = useMemo(
    () =>
      groupEventsByTime(events, new Date(today)).flatMap(({ bucket, data }): Row[] => [{ heading: bucket }, ...data]),
    [events, today],
  );
  const openPrint = useOpenPrint();
  const printerLabel = usePrinterLabels();
  // Counts events, not rows, so headings do not matter. With 20 events loaded, nearing the end
  // raises it to 30, and pages are loaded until at least 30 are there.
  const [wanted, setWanted] = useState(SCREENFUL);
  // Must stay the same function while only the wanted number changes, or scrolling would draw the
  // rows again.
  const renderRow = useCallback(
    (row: Row) =>
      'heading' in row ? (
        <View style={styles.heading}>
          <SectionHeader title={t(`notifications.${row.heading}`)} />
        </View>
      ) : (
        <NotificationItem
          event={row}
          printerName={row.printer ? printerLabel(row.printer) : ''}
          onOpenPrint={openPrint}
        />
      ),
    [openPrint, printerLabel, t],
  );
  // further pages may hold some events
  const isOpenEnded = nextPage !== undefined;

  // While pages remain, a list without events shows neither the empty element nor the failure of a
  // refresh; the footer alone then tells of loading or failing. Once no page is left, the footer
  // goes and the empty element may appear.
  return (
    <PrintCardGroup>
      <RowList
        rows={rows}
        keyOf={keyOf}
        kindOf={kindOf}
        usualHeight={usualHeight}
        renderRow={renderRow}
        header={
          <AboveEvents
            updatedAt={updatedAt}
            // one failure on the screen is enough
            refreshFailed={refreshFailed && !(isOpenEnded && events.length === 0)}
            onRefresh={onRefresh}
          />
        }
        empty={isOpenEnded ? null : empty}
        footer={isOpenEnded && <MoreEvents printer={printer} page={nextPage} isWanted={events.length < wanted} />}
        refreshControl={<ThemedRefreshControl onRefresh={onRefresh} />}
        holdsPlace
        onNearEnd={() => setWanted(events.length + SCREENFUL)}
        showsVerticalScrollIndicator={false}
        style={scrollPadding(0, bottomPad)}
        contentContainerStyle={[styles.content, { paddingBottom: bottomPad }]}
        testID="notifications-list"
      />
    </PrintCardGroup>
  );
}

type AboveEventsProps = Pick<EventListProps, 'updatedAt' | 'refreshFailed' | 'onRefresh'>;

/**
 * Memoised, so a change of the wanted number leaves it alone, as long as onRefresh is the same
 * function.
 */
const AboveEvents = memo(function AboveEvents({ updatedAt, refreshFailed, onRefresh }: AboveEventsProps) {
  return (
    <>
      <GroupInvitations style={styles.invites} />
      <CacheFreshnessNote updatedAt={updatedAt} refreshFailed={refreshFailed} onRetry={() => void onRefresh()} />
    </>
  );
});

interface MoreEventsProps {
  printer: string | null;
  page: number;
  /**
   * True while fewer events are loaded than the list wants.
   */
  isWanted: boolean;
}

/** A page may hold little that is listed: further ones follow until a screen is full of new rows, or the list has ended. */
function MoreEvents({ printer, page, isWanted }: MoreEventsProps) {
  const { t } = useTranslation();
  const { textSecondary } = useThemeColors();
  const { mutate: load, isPending, isError } = useMoreEvents(printer);
  // A page that brings too few events leaves isWanted true and moves the page on, which starts the
  // next load. If page 2 adds nothing to the list, page 3 follows at once. A failure changes
  // neither of them, so the next try is left to the button.
  useEffect(() => {
    if (isWanted) load(page);
  }, [isWanted, page, load]);
  return (
    <View style={styles.footer}>
      {isError ? (
        <LoadFailure onRetry={() => load(page)} testID="notifications-more-failed" />
      ) : (
        <ActivityIndicator
          accessibilityLabel={t('printerView.loading')}
          animating={isPending}
          color={textSecondary}
          size="small"
        />
      )}
    </View>
  );
}

/**
 * The callback goes through renderRow to every card, so it has to keep its identity between draws.
 */
function useOpenPrint() {
  const openDetail = useOpenPrintDetail();
  const { mutate: markAsRead } = useMarkEventAsRead();
  return useCallback(
    (event: SkyhubEvent, printRunGuid: string) => {
      // Events already read need no request. The detail opens without waiting for the mark to be
      // saved.
      if (isUnread(event)) markAsRead(event.id);
      openDetail({ source: 'skyhub', printRunGuid });
    },
    [markAsRead, openDetail],
  );
}

const styles = StyleSheet.create({
  content: PAGE_COLUMN,
  invites: { paddingHorizontal: 20, paddingTop: 12 },
  // in line with the cards
  heading: { paddingHorizontal: 12, paddingTop: 12 },
  footer: { paddingHorizontal: 20, paddingVertical: 16 },
});
