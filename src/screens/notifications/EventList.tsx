import { type ReactElement, useCallback, useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { PrintCardGroup } from '../../prints/PrintCardGroup';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { isUnread, type SkyhubEvent, useMarkEventAsRead } from '../../skyhub/events';
import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { SectionHeader } from '../../ui/SectionHeader';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { useThemeColors } from '../../ui/theme/themeStore';
import { CacheFreshnessNote, LoadFailure } from './CacheFreshnessNote';
import { groupEventsByTime, type TimeBucket } from './eventSections';
import { GroupInvitations } from './GroupInvitations';
import { NotificationItem } from './NotificationItem';

/** About what a phone shows, and some more. */
const SCREENFUL = 10;

interface EventListProps {
  events: readonly SkyhubEvent[];
  updatedAt: number;
  refreshFailed: boolean;
  onRefresh: () => Promise<unknown>;
  /** Null at the end of the list. */
  loadMore: (() => void) | null;
  more: { isPending: boolean; isError: boolean };
  /** Stands in the place of the events while there are none. */
  empty: ReactElement;
  bottomPad: number;
}

type Item = SkyhubEvent | { heading: TimeBucket };

export function EventList(props: EventListProps) {
  const { events, updatedAt, refreshFailed, onRefresh, loadMore, more, empty, bottomPad } = props;
  const { t } = useTranslation();
  const { textSecondary } = useThemeColors();
  const items = useMemo(
    () => groupEventsByTime(events).flatMap(({ bucket, data }): Item[] => [{ heading: bucket }, ...data]),
    [events],
  );
  const openPrint = useOpenPrint();
  const onEndReached = useFilledList(events.length, more.isPending || more.isError ? null : loadMore);
  const renderItem = useCallback(
    ({ item }: { item: Item }) =>
      'heading' in item ? (
        <View style={styles.heading}>
          <SectionHeader title={t(`notifications.${item.heading}`)} />
        </View>
      ) : (
        <NotificationItem event={item} onOpenPrint={openPrint} />
      ),
    [openPrint, t],
  );

  return (
    <PrintCardGroup>
      <FlatList
        data={items}
        renderItem={renderItem}
        keyExtractor={(item) => ('heading' in item ? item.heading : String(item.id))}
        ListHeaderComponent={
          <>
            <GroupInvitations />
            <CacheFreshnessNote
              updatedAt={updatedAt}
              // one failure on the screen is enough
              refreshFailed={refreshFailed && !(more.isError && events.length === 0)}
              onRetry={() => void onRefresh()}
            />
          </>
        }
        // further pages may hold some
        ListEmptyComponent={more.isPending || loadMore ? null : empty}
        ListFooterComponent={
          more.isError && loadMore ? (
            <View style={styles.footer}>
              <LoadFailure onRetry={loadMore} testID="notifications-more-failed" />
            </View>
          ) : loadMore ? (
            <ActivityIndicator color={textSecondary} size="small" style={styles.footer} />
          ) : null
        }
        refreshControl={<ThemedRefreshControl onRefresh={onRefresh} />}
        onEndReached={onEndReached}
        onEndReachedThreshold={0.4}
        initialNumToRender={8}
        maxToRenderPerBatch={6}
        windowSize={7}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottomPad }]}
        testID="notifications-list"
      />
    </PrintCardGroup>
  );
}

function useOpenPrint() {
  const openDetail = useOpenPrintDetail();
  const { mutate: markAsRead } = useMarkEventAsRead();
  return useCallback(
    (event: SkyhubEvent, printRunGuid: string) => {
      if (isUnread(event)) markAsRead(event.id);
      openDetail({ source: 'skyhub', printRunGuid });
    },
    [markAsRead, openDetail],
  );
}

/** A page may hold little that is listed: further ones follow until a screen is full of new rows, or the list has ended. */
function useFilledList(count: number, loadMore: (() => void) | null) {
  const [wanted, setWanted] = useState(SCREENFUL);
  const isWanted = count < wanted && loadMore !== null;
  useEffect(() => {
    if (isWanted) loadMore?.();
    // oxlint-disable-next-line react/exhaustive-deps -- once for each page, and the function is new at each render
  }, [isWanted]);
  return useCallback(() => setWanted(count + SCREENFUL), [count]);
}

const styles = StyleSheet.create({
  content: PAGE_COLUMN,
  // in line with the cards
  heading: { paddingHorizontal: 12, paddingTop: 12 },
  footer: { paddingHorizontal: 20, paddingVertical: 16 },
});
