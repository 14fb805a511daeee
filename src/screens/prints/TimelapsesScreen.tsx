import type { BottomSheetModal } from '@gorhom/bottom-sheet';
import { useIsFocused } from '@react-navigation/native';
import { memo, useCallback, useContext, useEffect, useMemo, useRef, useState, type RefObject } from 'react';
import { Keyboard, SectionList, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { PrintResult } from '../../printer/model/normalizedStatus';
import { PrinterModelContext, usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { NatsRefreshControl } from '../../printer/NatsRefreshControl';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { OwnerScopeSheet } from '../../prints/OwnerScopeSheet';
import { PrintJobListItemView } from '../../prints/PrintJobListItemView';
import { OWNER_SCOPE_DEFAULT, type OwnerScope } from '../../prints/printsScope';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { useUserProfile } from '../../skyhub/userProfile';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { EmptyState } from '../../ui/EmptyState';
import { FilterTag } from '../../ui/FilterTag';
import { FramedButton } from '../../ui/FramedButton';
import { Icon } from '../../ui/Icon';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { PageFrame } from '../../ui/page/PageFrame';
import { usePageScroll } from '../../ui/page/usePageScroll';
import { ChoiceTray } from '../../ui/popup/ChoiceTray';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { ProgressiveBlur } from '../../ui/ProgressiveBlur';
import { SearchField } from '../../ui/SearchField';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { OUTCOME_I18N, TimelapseFilterSheet } from './TimelapseFilterSheet';
import {
  BUCKET_I18N,
  buildSections,
  filterRows,
  type TimelapseBucket,
  type TimelapseRow,
  type TimelapseSort,
} from './timelapseRows';
import { type Timelapses, useTimelapses } from './useTimelapses';
import { useTimelapseSearch } from './useTimelapseSearch';

const TIMELAPSE_SORT_DEFAULT: TimelapseSort = 'dateNewest';
const TIMELAPSE_SORT_LABELS = {
  dateNewest: 'timelapses.sort.dateNewest',
  dateOldest: 'timelapses.sort.dateOldest',
} as const satisfies Record<TimelapseSort, string>;
const SORTS = Object.keys(TIMELAPSE_SORT_LABELS) as TimelapseSort[];
const ANY_OUTCOME: ReadonlySet<PrintResult> = new Set();

/** The films that the current printer has made of its prints. Opened by a link, it waits for the printers. */
export function TimelapsesScreen() {
  const { t } = useTranslation();
  if (useContext(PrinterModelContext)) return <TimelapsesOfPrinter />;
  return (
    <PageFrame title={t('timelapses.title')}>
      <LoadingOverlay />
    </PageFrame>
  );
}

function TimelapsesOfPrinter() {
  const { t } = useTranslation();
  const { serial } = usePrinterModel();
  const { rows, state, cause } = useTimelapses();
  const { text, query, search } = useTimelapseSearch();
  const [sort, setSort] = useState(TIMELAPSE_SORT_DEFAULT);
  const [outcomes, setOutcomes] = useState(ANY_OUTCOME);
  const [scope, setScope] = useState<OwnerScope>(OWNER_SCOPE_DEFAULT);
  const username = useUserProfile().data?.user?.username;
  const owner = scope === 'mine' ? username : null;
  const sections = useMemo(
    () => buildSections(filterRows(rows, query, outcomes, owner), sort),
    [rows, query, outcomes, owner, sort],
  );
  const resetCount = [outcomes.size > 0, scope !== OWNER_SCOPE_DEFAULT, text.trim() !== ''].filter(Boolean).length;

  const sortSheet = useRef<BottomSheetModal>(null);
  const outcomeSheet = useRef<BottomSheetModal>(null);
  const scopeSheet = useRef<BottomSheetModal>(null);

  const openDetail = useOpenPrintDetail();
  const open = useCallback(
    ({ jobGuid, guid }: TimelapseRow) => openDetail({ source: 'nats', serial, jobGuid, printRunGuid: guid }),
    [openDetail, serial],
  );

  useFailureReport(cause);
  useRealtimeScreenLoad('timelapses', {
    serial: null,
    active: useIsFocused(),
    ready: (isLinkHealthy) => (isLinkHealthy && state === 'known') || state === 'unreachable',
    empty: sections.length === 0,
    cachedContent: state === 'known',
    media: 'thumbnails',
  });

  const reset = () => {
    setOutcomes(ANY_OUTCOME);
    setScope(OWNER_SCOPE_DEFAULT);
    search('');
  };
  const scopeLabels = { all: t('timelapses.scope.all'), mine: t('timelapses.scope.mine') };
  const [onlyOutcome] = outcomes;
  const outcomeLabel = () => {
    if (!onlyOutcome) return t('timelapses.filter.outcome');
    if (outcomes.size === 1) return t(OUTCOME_I18N[onlyOutcome]);
    return t('timelapses.filter.outcomeCount', { count: outcomes.size });
  };
  const { headerHeight, props: page } = usePageScroll();
  const styles = useThemedStyles(createStyles);

  return (
    <PageFrame
      title={t('timelapses.title')}
      backTestID="timelapses-back-button"
      actions={
        resetCount > 0 && (
          <FramedButton
            label={t('timelapses.filter.resetCount', { count: resetCount })}
            variant="brand"
            shape="compact"
            onPress={reset}
            testID="timelapses-reset-button"
          />
        )
      }
      testID="timelapses-screen"
    >
      <SectionList
        {...page}
        sections={sections}
        renderItem={({ item }) => <TimelapseRowItem row={item} onOpen={open} />}
        renderSectionHeader={({ section }) => <SectionLabel bucket={section.bucket} />}
        keyExtractor={({ guid }) => guid}
        stickySectionHeadersEnabled={false}
        keyboardDismissMode="on-drag"
        initialNumToRender={6}
        maxToRenderPerBatch={2}
        updateCellsBatchingPeriod={16}
        windowSize={3}
        refreshControl={<NatsRefreshControl progressViewOffset={headerHeight} />}
        ListHeaderComponent={
          <View style={styles.tools}>
            <SearchField
              value={text}
              onChangeText={search}
              placeholder={t('timelapses.searchPlaceholder')}
              testID="timelapses-search-input"
            />
            <View style={styles.tags}>
              <FilterTag
                label={t(TIMELAPSE_SORT_LABELS[sort])}
                onPress={() => present(sortSheet)}
                testID="timelapses-sort-tag"
              />
              <FilterTag
                label={outcomeLabel()}
                filtered={outcomes.size > 0}
                onPress={() => present(outcomeSheet)}
                testID="timelapses-outcome-tag"
              />
              <FilterTag
                label={scopeLabels[scope]}
                filtered={scope !== OWNER_SCOPE_DEFAULT}
                onPress={() => present(scopeSheet)}
                testID="timelapses-scope-tag"
              />
            </View>
          </View>
        }
        ListEmptyComponent={<NoTimelapses state={state} isFiltered={rows.length > 0} />}
        testID="timelapses-list"
      />
      <ProgressiveBlur side="bottom" pointerEvents="none" style={styles.fade} />
      <ChoiceTray
        sheetRef={sortSheet}
        title={t('timelapses.sort.title')}
        options={SORTS.map((value) => ({ value, label: t(TIMELAPSE_SORT_LABELS[value]) }))}
        current={sort}
        onSelect={setSort}
        resetTo={TIMELAPSE_SORT_DEFAULT}
        testID="timelapse-sort-tray"
      />
      <TimelapseFilterSheet sheetRef={outcomeSheet} selected={outcomes} onApply={setOutcomes} />
      <OwnerScopeSheet
        sheetRef={scopeSheet}
        title={t('timelapses.scope.title')}
        labels={scopeLabels}
        current={scope}
        onSelect={setScope}
        testID="timelapse-scope-tray"
      />
    </PageFrame>
  );
}

interface TimelapseRowItemProps {
  row: TimelapseRow;
  onOpen: (row: TimelapseRow) => void;
}

const TimelapseRowItem = memo(function TimelapseRowItem({ row, onOpen }: TimelapseRowItemProps) {
  const { t } = useTranslation();
  const { name, outcome, thumbnailReference, postPrintPhotoReference, materialName, volumeMl, estimatedMs } = row;
  return (
    <View style={rowStyles.row}>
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
    </View>
  );
});

function SectionLabel({ bucket }: { bucket: TimelapseBucket }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <Text accessibilityRole="header" style={styles.sectionLabel}>
      {t(BUCKET_I18N[bucket])}
    </Text>
  );
}

/** Why there is nothing to see. `isFiltered` says that there are films, and none of them fits. */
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

function present(sheet: RefObject<BottomSheetModal | null>) {
  Keyboard.dismiss();
  sheet.current?.present();
}

/** Tells the developers once of each failure that the user sees. */
function useFailureReport(cause: Timelapses['cause']) {
  useEffect(() => {
    if (!cause) return;
    reportUserFacingFailure({ area: 'realtime', op: 'load-timelapses', cause, level: 'warning', surface: 'inline' });
  }, [cause]);
}

const rowStyles = StyleSheet.create({ row: { paddingVertical: 4 } });

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    tools: { gap: 12, paddingTop: 8 },
    tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    sectionLabel: {
      paddingTop: 20,
      paddingBottom: 4,
      color: colors.textSecondary,
      fontFamily: fontFamily.bold,
      fontSize: 13,
      lineHeight: 18,
      letterSpacing: 0.52,
      textTransform: 'uppercase',
    },
    fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 94 },
  });
