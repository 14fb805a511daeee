import type { BottomSheetModal } from '@gorhom/bottom-sheet';
import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, Keyboard, StyleSheet, Text, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { displayVersion } from '../../platform/appVersion';
import { afterFirstPicture } from '../../platform/firstPicture';
import { useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { useVisiblePrinters } from '../../printer/choice/printersQuery';
import { useUnreadEventCount } from '../../skyhub/events';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { PRINTERS_REQUEST, useScreenLoad } from '../../telemetry/screenLoad';
import { FilterTag } from '../../ui/FilterTag';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import type { DrawerState } from '../../ui/pager/DrawerLayer';
import { SearchField } from '../../ui/SearchField';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { Touchable } from '../../ui/Touchable';
import { useLatest } from '../../ui/useLatest';
import { activeFilterCount, EMPTY_PRINTER_FILTERS, hasActiveFilters, PRINTER_SORT_DEFAULT } from './drawerList';
import { DrawerPrinterList } from './DrawerPrinterList';
import { PrinterFilterSheet } from './PrinterFilterSheet';
import { PRINTER_SORT_LABELS, PrinterSortSheet } from './PrinterSortSheet';
import { DrawerStatusProvider, useDrawerStatusManager } from './status/DrawerStatusProvider';
import { type DrawerChoice, useDrawerPrinters, usedTimes } from './useDrawerPrinters';

export interface PrintersDrawerProps extends DrawerState {
  /** Shows the printer, and closes the drawer. */
  onSelect: (serial: string) => void;
  onClose: () => void;
}

/** The user's printers, with what they are doing. */
export function PrintersDrawer(props: PrintersDrawerProps) {
  return (
    <DrawerStatusProvider active={props.isVisible}>
      <DrawerContent {...props} />
    </DrawerStatusProvider>
  );
}

const NO_PRINTERS: readonly SkyhubPrinter[] = [];

const LOAD_PHASES = {
  printers: PRINTERS_REQUEST,
  subscribe: { kind: 'subscribe', key: 'subset' },
  statuses: { kind: 'broadcast', key: 'statusUpdated' },
} as const;

function DrawerContent({ isOpen, isVisible, wasOpen, onSelect, onClose }: PrintersDrawerProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const colors = useThemeColors();
  const insets = useSafeAreaInsets();
  const { data, dataUpdatedAt, refetch, isFetching, isError } = useVisiblePrinters();
  const printers = data ?? NO_PRINTERS;
  const { currentPrinter } = useCurrentPrinterCtx();
  const listReady = useIdleOnce() || wasOpen;

  const { choice, change, putInOrder } = useDrawerChoice(printers);
  const { sections, offersFilters, options, filters, isSearching } = useDrawerPrinters(printers, choice);
  useEffect(() => {
    if (isVisible) putInOrder();
  }, [isVisible, putInOrder]);

  const { reveal, settleReveal } = useReveal();
  const isInList = (serial: string) =>
    sections.some((section) => section.data.some((known) => known.serial === serial));
  if (reveal && printers.some(({ serial }) => serial === reveal.serial) && !isInList(reveal.serial)) {
    change({ query: '', filters: EMPTY_PRINTER_FILTERS });
  }

  const search = useRef<TextInput>(null);
  useEffect(() => {
    if (!isOpen) search.current?.blur();
  }, [isOpen]);

  const manager = useDrawerStatusManager();
  async function refresh() {
    manager?.refresh();
    await refetch();
    putInOrder();
  }

  const select = useLatest(onSelect);
  const selectPrinter = useCallback(({ serial }: SkyhubPrinter) => select.current(serial), [select]);

  useScreenLoad('printer_drawer', {
    active: isOpen && listReady,
    ready: data !== undefined && !isFetching,
    empty: data?.length === 0,
    failReason: isError && !data ? 'printers_failed' : null,
    cachedContent: data !== undefined,
    phases: LOAD_PHASES,
  });

  const isNothingFound = printers.length > 0 && sections.length === 0 && !isSearching;
  const footer = isSearching ? (
    <ActivityIndicator
      accessibilityLabel={t('printersSheet.searchingPrinters')}
      color={colors.textMuted}
      style={styles.footer}
      testID="printers-drawer-searching"
    />
  ) : isNothingFound ? (
    <Text style={[styles.footer, styles.nothing]} testID="printers-drawer-empty">
      {t('printersSheet.noPrintersFound')}
    </Text>
  ) : null;

  return (
    <View style={[styles.drawer, { paddingTop: insets.top, paddingLeft: insets.left }]} testID="printers-drawer">
      <View style={styles.header}>
        <DrawerTitle onClose={onClose} />
        <SearchField
          ref={search}
          value={choice.query}
          onChangeText={(query) => change({ query })}
          placeholder={t('printersSheet.searchPlaceholder')}
          testID="printer-search-input"
        />
        {offersFilters && (
          <FilterTags
            choice={{ ...choice, filters }}
            options={options}
            onApplySort={(sort) => {
              change({ sort });
              putInOrder();
            }}
            onApplyFilters={(chosen) => {
              change({ filters: chosen });
              putInOrder();
            }}
          />
        )}
      </View>
      {listReady ? (
        <DrawerPrinterList
          sections={sections}
          activeSerial={currentPrinter?.serial}
          onSelect={selectPrinter}
          reveal={reveal}
          onRevealSettled={settleReveal}
          isOpen={isOpen}
          loadedAt={dataUpdatedAt}
          refreshControl={<ThemedRefreshControl onRefresh={refresh} />}
          footer={footer}
        />
      ) : (
        <ActivityIndicator color={colors.textMuted} style={styles.loading} />
      )}
      <DrawerFoot />
    </View>
  );
}

/** True as soon as the app has had a moment to itself, in which the list can be made before it is asked for. */
function useIdleOnce(): boolean {
  const [wasIdle, setWasIdle] = useState(false);
  useEffect(() => {
    let isMounted = true;
    afterFirstPicture(() => {
      if (isMounted) setWasIdle(true);
    });
    return () => {
      isMounted = false;
    };
  }, []);
  return wasIdle;
}

function useDrawerChoice(printers: readonly SkyhubPrinter[]) {
  const [choice, setChoice] = useState<DrawerChoice>({
    query: '',
    sort: PRINTER_SORT_DEFAULT,
    filters: EMPTY_PRINTER_FILTERS,
    usedAt: new Map(),
  });
  const change = useCallback((next: Partial<DrawerChoice>) => setChoice((current) => ({ ...current, ...next })), []);
  const manager = useDrawerStatusManager();
  const latest = useLatest(printers);
  const putInOrder = useCallback(() => {
    const entries = manager?.entries.store.getState().entries ?? new Map();
    change({ usedAt: usedTimes(latest.current, entries) });
  }, [change, latest, manager]);
  return { choice, change, putInOrder };
}

/** The newly paired printer, until the user has seen it come. */
function useReveal() {
  const { pairedReveal } = useCurrentPrinterCtx();
  const [settledNonce, setSettledNonce] = useState<number>();
  return {
    reveal: pairedReveal?.nonce === settledNonce ? undefined : pairedReveal,
    settleReveal: () => setSettledNonce(pairedReveal?.nonce),
  };
}

function DrawerTitle({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const hasNotification = useUnreadEventCount() > 0;
  const profile = t('tabs.profile');
  return (
    <View style={styles.titleLine}>
      <Text accessibilityRole="header" style={styles.title}>
        {t('printersSheet.myPrinters')}
      </Text>
      <Touchable
        accessibilityLabel={hasNotification ? t('notifications.unreadLabel', { label: profile }) : profile}
        onPress={() => {
          onClose();
          navigation.navigate('Profile');
        }}
        style={styles.profile}
        testID="drawer-profile-button"
      >
        <VelmarinIcon name={Icon.Profile} size={24} color={textSecondary} />
        {hasNotification && <View style={styles.dot} />}
      </Touchable>
    </View>
  );
}

interface FilterTagsProps {
  choice: Pick<DrawerChoice, 'sort' | 'filters'>;
  options: Parameters<typeof PrinterFilterSheet>[0]['options'];
  onApplySort: (sort: DrawerChoice['sort']) => void;
  onApplyFilters: (filters: DrawerChoice['filters']) => void;
}

function FilterTags({ choice: { sort, filters }, options, onApplySort, onApplyFilters }: FilterTagsProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const sortSheet = useRef<BottomSheetModal>(null);
  const filterSheet = useRef<BottomSheetModal>(null);
  const open = (sheet: typeof sortSheet) => {
    Keyboard.dismiss();
    sheet.current?.present();
  };
  const isFiltered = hasActiveFilters(filters);
  return (
    <View style={styles.tags}>
      <FilterTag
        label={t(PRINTER_SORT_LABELS[sort])}
        accessibilityHint={t('printersSheet.sort.hint')}
        onPress={() => open(sortSheet)}
        testID="printers-sort-tag"
      />
      <FilterTag
        label={
          isFiltered
            ? t('printersSheet.filter.titleCount', { count: activeFilterCount(filters) })
            : t('printersSheet.filter.title')
        }
        filtered={isFiltered}
        accessibilityHint={t('printersSheet.filter.hint')}
        onPress={() => open(filterSheet)}
        testID="printers-filter-tag"
      />
      <PrinterSortSheet sheetRef={sortSheet} sort={sort} onApply={onApplySort} />
      <PrinterFilterSheet sheetRef={filterSheet} options={options} selected={filters} onApply={onApplyFilters} />
    </View>
  );
}

function DrawerFoot() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  const version = displayVersion();
  return (
    <View style={[styles.foot, { paddingBottom: bottom + 12 }]}>
      {version !== '' && <Text style={styles.version}>{t('printersSheet.versionNumber', { version })}</Text>}
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    drawer: { flex: 1 },
    header: { gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 12 },
    titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flex: 1, color: colors.text, fontFamily: fontFamily.medium, fontSize: 24, lineHeight: 32 },
    profile: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', marginRight: -10 },
    dot: {
      position: 'absolute',
      top: 8,
      right: 8,
      width: 8,
      height: 8,
      borderRadius: 4,
      backgroundColor: colors.accent,
    },
    tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    loading: { flex: 1 },
    footer: { padding: 24 },
    nothing: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 16, textAlign: 'center' },
    foot: { gap: 8, paddingHorizontal: 16, paddingTop: 12, borderTopWidth: 1, borderColor: colors.separator },
    version: { color: colors.textMuted, fontFamily: fontFamily.regular, fontSize: 12, textAlign: 'center' },
  });
