import { memo, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '../../i18n/useTranslation';
import { toggled } from '../../lib/toggled';
import { usePrinterModel } from '../../printer/model/PrinterModelProvider';
import { NatsRefreshControl } from '../../printer/NatsRefreshControl';
import { useRealtimeScreenLoad } from '../../printer/useRealtimeScreenLoad';
import { OwnerScopeSheet } from '../../prints/OwnerScopeSheet';
import { PrintCardGroup } from '../../prints/PrintCardGroup';
import type { PrintCardRow, PrintTarget } from '../../prints/printCardRow';
import { filterByOwner, setPrintsScope, usePrintsScope } from '../../prints/printsScope';
import { useOpenPrintDetail } from '../../prints/useOpenPrintDetail';
import { useHasNatsData } from '../../realtime/broadcasts/useNatsData';
import { useUserProfile } from '../../skyhub/userProfile';
import { type PendingConfirmation, PendingConfirmTray } from '../../ui/popup/PendingConfirmTray';
import { SelectionTray, selectionTrayHeight } from '../../ui/SelectionTray';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import type { TrayHandle } from '../../ui/popup/FilterTray';
import { FavoriteJobCard, HistoryJobCard, QueueJobCard } from './JobCards';
import { PRINTS_TABS, PrintsHeader } from './PrintsHeader';
import { PrintsList } from './PrintsList';
import { type SelectedJob, useDeleteSelected } from './useDeleteSelected';
import { type PrintsTab, usePrintList } from './usePrintList';
import { usePrintListCommands } from './usePrintListCommands';

const REST_TABS: readonly PrintsTab[] = ['history'];
const NONE_SELECTED: ReadonlySet<string> = new Set();

interface JobsPaneProps {
  serial: string;
  onScreen: boolean;
  /** Nobody has looked at it yet. */
  deferred: boolean;
  /** How much of its top and bottom lies under the floating bars. */
  insets: { top: number; bottom: number };
  /** Several jobs of the queue are being chosen. The home screen ends it when the user goes elsewhere. */
  editing: boolean;
  onEditingChange: (isEditing: boolean) => void;
}

/** What the printer will print, has printed, and what the user likes to print again. */
export function JobsPane(props: JobsPaneProps) {
  // the model changes with every layer of a print, and the lists do not
  const { source, activePrint } = usePrinterModel();
  return <PrintLists {...props} isRestPrinter={source === 'skyhub'} runningPrint={activePrint?.guid ?? null} />;
}

const PrintLists = memo(function PrintLists({
  serial,
  onScreen,
  deferred,
  insets,
  editing,
  onEditingChange,
  isRestPrinter,
  runningPrint,
}: JobsPaneProps & Pick<Parameters<typeof usePrintList>[0], 'isRestPrinter' | 'runningPrint'>) {
  const { t } = useTranslation();
  const [chosenTab, setChosenTab] = useState<PrintsTab>('queue');
  const tab = isRestPrinter ? 'history' : chosenTab;
  const list = usePrintList({ tab, serial, isRestPrinter, isDeferred: deferred, onScreen, runningPrint });
  const { scope, owner, isOwnerKnown } = useOwner();
  const rows = useMemo(() => filterByOwner(list.rows, owner), [list.rows, owner]);
  const commands = usePrintListCommands(serial, tab);
  const [pending, stageConfirm] = useState<PendingConfirmation | null>(null);
  const openDetail = useOpenPrintDetail();
  const onOpenDetails = useCallback(
    (target: PrintTarget) => openDetail(target.source === 'nats' ? { ...target, serial } : target),
    [openDetail, serial],
  );
  const scopeSheet = useRef<TrayHandle>(null);
  useJobsScreenLoad({ serial, onScreen, tab, isLoading: list.state === 'loading', isEmpty: rows.length === 0 });

  // before it is known which jobs are the user's own, "all" would take those of others
  const selectable = useMemo(
    () => (tab === 'queue' && isOwnerKnown ? selectableJobs(rows) : []),
    [tab, isOwnerKnown, rows],
  );
  const isEditing = editing && tab === 'queue';
  const selection = useSelection(selectable, isEditing);
  const setEditing = (isOn: boolean) => {
    if (isOn) selection.clear();
    onEditingChange(isOn);
  };
  const endEditing = () => editing && setEditing(false);
  useEffect(() => {
    if (editing && selectable.length === 0) onEditingChange(false);
  }, [editing, selectable.length, onEditingChange]);

  const deleteSelected = useDeleteSelected(serial);
  const { bottom } = useSafeAreaInsets();
  const [trayHeight, setTrayHeight] = useState(selectionTrayHeight(bottom));
  const scopeLabels = { all: t('jobsTab.filter.all'), mine: t('jobsTab.filter.mine') };
  const emptyTexts = {
    queue: t('queueSheet.emptyQueue'),
    history: t('queueSheet.emptyHistory'),
    favorites: t('queueSheet.emptyFavorites'),
  };
  const renderRow = (row: PrintCardRow) => {
    const card = { row, commands, stageConfirm, onOpenDetails };
    if (tab === 'history') return <HistoryJobCard {...card} />;
    if (tab === 'favorites') return <FavoriteJobCard {...card} />;
    return <QueueJobCard {...card} editing={isEditing} selected={selection.has(row.key)} onToggle={selection.toggle} />;
  };

  return (
    <View style={styles.pane} testID="jobs-pane">
      <PrintsHeader
        title={t('jobsTab.title')}
        topPad={insets.top}
        filter={{
          label: scopeLabels[scope],
          accessibilityHint: t('jobsTab.filter.open'),
          onPress: () => {
            endEditing();
            scopeSheet.current?.present();
          },
        }}
        edit={{
          editing: isEditing,
          shown: selectable.length > 0,
          onPress: () => setEditing(!isEditing),
          label: t('jobsTab.edit.open'),
          doneLabel: t('jobsTab.edit.done'),
        }}
        tab={tab}
        onTabChange={(next) => {
          endEditing();
          setChosenTab(next);
        }}
        tabs={isRestPrinter ? REST_TABS : PRINTS_TABS}
        labels={{
          queue: t('queueSheet.tabQueue'),
          history: t('queueSheet.tabHistory'),
          favorites: t('queueSheet.tabFavorites'),
        }}
      />
      <PrintCardGroup>
        <PrintsList
          key={tab}
          rows={rows}
          state={list.state}
          failedText={t(tab === 'history' ? 'queueSheet.historyLoadError' : 'jobDetail.downloadFailed')}
          emptyText={list.rows.length > 0 ? t('queueSheet.noneMine') : emptyTexts[tab]}
          onRetry={list.refetch && (() => void list.refetch?.())}
          renderRow={renderRow}
          bottomPad={isEditing ? Math.max(insets.bottom, trayHeight + 12) : insets.bottom}
          refreshControl={list.refetch ? <ThemedRefreshControl onRefresh={list.refetch} /> : <NatsRefreshControl />}
          testID={`prints-list-${tab}`}
        />
      </PrintCardGroup>
      <OwnerScopeSheet
        sheetRef={scopeSheet}
        title={t('jobsTab.filter.title')}
        labels={scopeLabels}
        current={scope}
        onSelect={(next) => void setPrintsScope(next)}
        immediate
        testID="prints-filter-tray"
      />
      <SelectionTray
        shown={isEditing}
        count={selection.selected.length}
        total={selectable.length}
        allSelected={selection.isAll}
        onToggleAll={selection.toggleAll}
        onDelete={() => {
          selection.clear();
          void deleteSelected(selection.selected);
        }}
        labels={{
          selectAll: t('jobsTab.edit.selectAll'),
          deselectAll: t('jobsTab.edit.deselectAll'),
          delete: t('jobsTab.edit.delete'),
          deleteCount: (count) => t('jobsTab.edit.deleteCount', { count }),
        }}
        onHeight={setTrayHeight}
        testID="queue-edit"
      />
      <PendingConfirmTray pending={pending} onDone={() => stageConfirm(null)} />
    </View>
  );
});

/** Whose prints are shown: no name for those of everybody, and until the user's own name is known. */
function useOwner() {
  const scope = usePrintsScope();
  const username = useUserProfile().data?.user.username;
  const owner = scope === 'mine' ? username : undefined;
  return { scope, owner, isOwnerKnown: scope === 'all' || Boolean(username) };
}

function selectableJobs(rows: readonly PrintCardRow[]): readonly SelectedJob[] {
  return rows.flatMap(({ key, queueItemGuid }) => (queueItemGuid ? [{ key, queueItemGuid }] : []));
}

function useSelection(selectable: readonly SelectedJob[], isEditing: boolean) {
  const [keys, setKeys] = useState(NONE_SELECTED);
  const toggle = useCallback(({ key }: { key: string }) => setKeys((last) => toggled(last, key)), []);
  const selected = isEditing ? selectable.filter(({ key }) => keys.has(key)) : [];
  const isAll = selected.length > 0 && selected.length === selectable.length;
  return {
    selected,
    isAll,
    has: (key: string) => isEditing && keys.has(key),
    toggle,
    toggleAll: () => setKeys(isAll ? NONE_SELECTED : new Set(selectable.map(({ key }) => key))),
    clear: () => setKeys(NONE_SELECTED),
  };
}

interface ShownList {
  serial: string;
  onScreen: boolean;
  tab: PrintsTab;
  isLoading: boolean;
  isEmpty: boolean;
}

function useJobsScreenLoad({ serial, onScreen, tab, isLoading, isEmpty }: ShownList) {
  const hasData = useHasNatsData();
  useRealtimeScreenLoad(`jobs_${tab}`, {
    serial,
    active: onScreen,
    ready: (isLinkHealthy) => isLinkHealthy && !isLoading,
    empty: isEmpty,
    cachedContent: hasData && !isLoading,
    media: 'thumbnails',
  });
}

const styles = StyleSheet.create({ pane: { flex: 1 } });
