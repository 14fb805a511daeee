/*
 * Shows the films of the current printer as one flat list, in which the heading of a period is a
 * row like the films below it. Loaded rows are filtered by the values of the passed store, then
 * sorted and grouped in one memo, whose result feeds both the list and the screen-load hook. The
 * store is read value by value, so a letter typed into the search field, which changes `text`,
 * does not render the list until `query` follows. A pressed film comes back to the list, which
 * adds the serial of the printer and opens the detail.
 */
import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useMemo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { NatsRefreshControl } from '../../printer/NatsRefreshControl';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { PrintJobListItemView } from '../../prints/PrintJobListItemView';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { useUserProfile } from '../../skyhub/userProfile';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { EmptyState } from '../../ui/EmptyState';
import { Icon } from '../../ui/Icon';
import { RowList } from '../../ui/list/RowList';
import { usePageScroll } from '../../ui/page/usePageScroll';
import { useToday } from '../../platform/clock';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { SECTION_HEADING } from '../../ui/sectionHeading';
import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import type { TimelapseFilters } from './timelapseFilters';
import { BUCKET_I18N, buildSections, filterRows, type TimelapseBucket, type TimelapseRow } from './timelapseRows';
import { TimelapseTools } from './TimelapseTools';
import { type Timelapses, useTimelapses } from './useTimelapses';

/** A film, or the heading of those that follow. */
type ListRow = TimelapseRow | TimelapseBucket;
/**
 * A heading is the bare bucket name and a film is an object, so the type of the value tells them
 * apart. The helpers below rely on this.
 */
const isHeading = (row: ListRow) => typeof row === 'string';
/**
 * A bucket occurs at most once in the list, because empty sections are dropped and the others are
 * not split, so its name can serve as a key beside the guids.
 */
const keyOf = (row: ListRow) => (isHeading(row) ? row : row.guid);
const kindOf = (row: ListRow) => (isHeading(row) ? 'heading' : 'film');
/**
 * Estimates, not fixed sizes: a heading has 20 + 18 + 4 = 42 from its paddings and one line of
 * text. Change the number together with the heading style.
 */
const usualHeight = (row: ListRow) => (isHeading(row) ? 42 : 90);

/** The films of the current printer that pass the filters, or why there are none. */
export function TimelapseList({ filters }: { filters: TimelapseFilters }) {
  const { serial } = usePrinterModel();
  const { rows, state, cause } = useTimelapses();
  const query = useStore(filters, (all) => all.query);
  const outcomes = useStore(filters, (all) => all.outcomes);
  const sort = useStore(filters, (all) => all.sort);
  const isMine = useStore(filters, (all) => all.scope === 'mine');
  const username = useUserProfile().data?.user.username;
  // Null stands for everybody's films. With the scope on `mine` this is undefined until the
  // profile has a username, and that value is passed on as it is.
  const owner = isMine ? username : null;
  const today = useToday();
  // Two films of today and an old one become `['TODAY', a, b, 'OLDER', c]`. `today` is among the
  // dependencies because the same film moves to another bucket when the day changes.
  const shown = useMemo(
    () =>
      buildSections(filterRows(rows, query, outcomes, owner), sort, new Date(today)).flatMap(
        ({ bucket, data }): ListRow[] => [bucket, ...data],
      ),
    [rows, query, outcomes, owner, sort, today],
  );

  useFailureReport(cause);
  useRealtimeScreenLoad('timelapses', {
    serial: null,
    active: useIsFocused(),
    // A known list counts as ready only over a healthy link, while an unreachable printer counts
    // as ready whatever the link is. The other states leave the screen not ready.
    ready: (isLinkHealthy) => (isLinkHealthy && state === 'known') || state === 'unreachable',
    empty: shown.length === 0,
    cachedContent: state === 'known',
    media: 'thumbnails',
  });

  const openDetail = useOpenPrintDetail();
  // The guid of a row is that of the run, not of the job, so it goes out as `printRunGuid`.
  const open = useCallback(
    ({ jobGuid, guid }: TimelapseRow) => openDetail({ source: 'nats', serial, jobGuid, printRunGuid: guid }),
    [openDetail, serial],
  );
  // Kept stable between renders, and renewed only with `open`, which changes with the printer or
  // the detail opener.
  const renderRow = useCallback(
    (row: ListRow) => (isHeading(row) ? <Heading bucket={row} /> : <Film row={row} onOpen={open} />),
    [open],
  );

  const { headerHeight, props: page } = usePageScroll();
  return (
    <RowList
      {...page}
      rows={shown}
      keyOf={keyOf}
      kindOf={kindOf}
      usualHeight={usualHeight}
      renderRow={renderRow}
      header={<TimelapseTools filters={filters} />}
      empty={<NoTimelapses state={state} isFiltered={rows.length > 0} />}
      holdsPlace
      keyboardDismissMode="on-drag"
      refreshControl={<NatsRefreshControl progressViewOffset={headerHeight} />}
      testID="timelapses-list"
    />
  );
}

interface FilmProps {
  row: TimelapseRow;
  onOpen: (row: TimelapseRow) => void;
}

/**
 * A print may have neither a name nor a label. Its name is then an empty string, which `||`
 * replaces by a translated title, where `??` would let it through.
 */
function Film({ row, onOpen }: FilmProps) {
  const { t } = useTranslation();
  const { name, outcome, thumbnailReference, postPrintPhotoReference, materialName, volumeMl, estimatedMs } = row;
  return (
    <PrintJobListItemView
      name={name || t('timelapses.untitledPrint')}
      thumbnailReference={thumbnailReference}
      postPrintPhotoReference={postPrintPhotoReference}
      materialName={materialName}
      volumeMl={volumeMl}
      estimatedMs={estimatedMs}
      result={outcome}
      onPress={() => onOpen(row)}
      testID="timelapse-card"
    />
  );
}

function Heading({ bucket }: { bucket: TimelapseBucket }) {
  const { t } = useTranslation();
  const { textSecondary } = useThemeColors();
  return (
    <Text {...SECTION_HEADING} style={[styles.heading, { color: textSecondary }]}>
      {t(BUCKET_I18N[bucket])}
    </Text>
  );
}

/** `isFiltered` says that there are films, and none of them fits. */
function NoTimelapses({ state, isFiltered }: Pick<Timelapses, 'state'> & { isFiltered: boolean }) {
  const { t } = useTranslation();
  switch (state) {
    case 'loading':
      return <PrintCardSkeletonList hasHeading isFlat />;
    case 'unavailable':
      return <EmptyState icon={Icon.Timelapse} title={t('timelapses.unavailableCloud')} />;
    case 'failed':
      return <EmptyState icon={Icon.Warning} title={t('timelapses.loadError')} />;
    case 'unreachable':
      return <EmptyState icon={Icon.CloudOffline} title={t('queueSheet.notReachable')} />;
    // Rows that exist while none is shown must have been taken out by the filters, so the text
    // speaks of them. Without any rows the printer has no films yet.
    case 'known':
      return isFiltered ? (
        <EmptyState
          icon={Icon.Timelapse}
          title={t('timelapses.emptyFilteredTitle')}
          message={t('timelapses.emptyFiltered')}
        />
      ) : (
        <EmptyState icon={Icon.Timelapse} title={t('timelapses.emptyTitle')} message={t('timelapses.emptyMessage')} />
      );
  }
}

/** Tells the developers once of each failure that the user sees. */
function useFailureReport(cause: Timelapses['cause']) {
  // Runs again only when `cause` is another value, so further renders with the same failure send
  // nothing. A failure that goes away and returns is reported anew.
  useEffect(() => {
    if (!cause) return;
    reportUserFacingFailure({ area: 'realtime', op: 'load-timelapses', cause, level: 'warning', surface: 'inline' });
  }, [cause]);
}

const styles = StyleSheet.create({
  heading: {
    paddingTop: 20,
    paddingBottom: 4,
    fontFamily: fontFamily.bold,
    fontSize: 13,
    lineHeight: 18,
    letterSpacing: 0.52,
    textTransform: 'uppercase',
  },
});
