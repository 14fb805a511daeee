import { useNavigation } from '@react-navigation/native';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, Text, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { displayVersion } from '../../platform/appVersion';
import { type PairedReveal, useCurrentPrinterCtx } from '../../printer/choice/CurrentPrinter';
import { useVisiblePrinters } from '../../printer/choice/printersQuery';
import { useUnreadEventCount } from '../../skyhub/events';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { PRINTERS_REQUEST, type ScreenLoadOptions, useScreenLoad } from '../../telemetry/screenLoad';
import { FilterTag } from '../../ui/FilterTag';
import { FramedButton } from '../../ui/FramedButton';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { type Drawer, isDrawerOpen } from '../../ui/pager/drawer';
import { RestingArea } from '../../ui/RestingArea';
import { SearchField } from '../../ui/SearchField';
import { LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import type { TrayHandle } from '../../ui/popup/FilterTray';
import { useIsSideways } from '../../ui/useFormFactor';
import { useIdleOnce } from '../../ui/useIdleOnce';
import { useLatest } from '../../ui/useLatest';
import { activeFilterCount, EMPTY_PRINTER_FILTERS, hasActiveFilters, PRINTER_SORT_DEFAULT } from './drawerList';
import { DrawerPrinterList } from './DrawerPrinterList';
import { PrinterFilterSheet } from './PrinterFilterSheet';
import { PRINTER_SORT_LABELS, PrinterSortSheet } from './PrinterSortSheet';
import { DrawerStatusProvider, useDrawerStatusManager } from './status/DrawerStatusProvider';
import { type DrawerChoice, useDrawerPrinters, usedTimes } from './useDrawerPrinters';

interface PrintersDrawerProps {
  drawer: Drawer;
  /** Shows the printer, and closes the drawer. */
  onSelect: (serial: string) => void;
}

/** The user's printers, with what they are doing. */
export function PrintersDrawer(props: PrintersDrawerProps) {
  return (
    <DrawerStatusProvider drawer={props.drawer}>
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

const DrawerContent = memo(function DrawerContent({ drawer, onSelect }: PrintersDrawerProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const colors = useThemeColors();
  const insets = useSafeAreaInsets();
  const { data, dataUpdatedAt, refetch, isFetching, isError } = useVisiblePrinters();
  const printers = data ?? NO_PRINTERS;
  const { currentPrinter, pairedReveal } = useCurrentPrinterCtx();
  // For a new printer it opens by itself, when a finger may still be on its way to the last screen.
  const openedFor = useStore(drawer, ({ isFullyOpen }) => (isFullyOpen ? pairedReveal?.nonce : undefined));
  const wasIdle = useIdleOnce();
  const isSideways = useIsSideways();
  const listReady = useStore(drawer, ({ isFullyOpen }) => wasIdle || isFullyOpen);

  const { choice, change, putInOrder } = useDrawerChoice(printers);
  const { sections, offersFilters, options, filters, isSearching } = useDrawerPrinters(printers, choice);
  const search = useRef<TextInput>(null);
  useEffect(
    () =>
      drawer.subscribe((now, before) => {
        if (now.isVisible && !before.isVisible) putInOrder();
        if (!now.isOpen && before.isOpen) search.current?.blur();
      }),
    [drawer, putInOrder],
  );

  const { reveal, settleReveal } = useReveal();
  if (reveal && includes(printers, reveal) && !sections.some(({ data: shown }) => includes(shown, reveal))) {
    change({ query: '', filters: EMPTY_PRINTER_FILTERS });
  }

  const apply = useCallback(
    (chosen: Partial<DrawerChoice>) => {
      change(chosen);
      putInOrder();
    },
    [change, putInOrder],
  );

  const manager = useDrawerStatusManager();
  const refresh = useCallback(async () => {
    manager?.refresh();
    await refetch();
    putInOrder();
  }, [manager, putInOrder, refetch]);

  const select = useLatest(onSelect);
  const selectPrinter = useCallback(({ serial }: SkyhubPrinter) => select.current(serial), [select]);
  const close = useCallback(() => drawer.setState({ isOpen: false }), [drawer]);
  const isRevealSeen = useStore(drawer, ({ isOpen }) => isOpen && reveal !== undefined);

  return (
    <RestingArea
      of={openedFor}
      style={[styles.drawer, { paddingTop: insets.top, paddingLeft: insets.left }]}
      testID="printers-drawer"
    >
      <View style={styles.header}>
        <DrawerTitle onClose={close} />
        <View style={[styles.tools, isSideways && styles.line]}>
          <View style={isSideways && styles.grows}>
            <SearchField
              ref={search}
              value={choice.query}
              onChangeText={(query) => change({ query })}
              placeholder={t('printersSheet.searchPlaceholder')}
              testID="printer-search-input"
            />
          </View>
          {offersFilters && <FilterTags sort={choice.sort} filters={filters} options={options} onApply={apply} />}
        </View>
      </View>
      {listReady ? (
        <DrawerPrinterList
          sections={sections}
          choice={choice}
          activeSerial={currentPrinter?.serial}
          onSelect={selectPrinter}
          reveal={reveal}
          onRevealSettled={settleReveal}
          isRevealSeen={isRevealSeen}
          loadedAt={dataUpdatedAt}
          onRefresh={refresh}
          isSearching={isSearching}
          isNothingFound={printers.length > 0 && sections.length === 0 && !isSearching}
        />
      ) : (
        <ActivityIndicator
          accessibilityLabel={t('printerView.loading')}
          color={colors.textMuted}
          style={styles.loading}
        />
      )}
      <DrawerFoot onClose={close} />
      {listReady && (
        <DrawerLoad
          drawer={drawer}
          ready={data !== undefined && !isFetching}
          empty={data?.length === 0}
          failReason={isError && !data ? 'printers_failed' : null}
          cachedContent={data !== undefined}
        />
      )}
    </RestingArea>
  );
});

function includes(printers: readonly SkyhubPrinter[], { serial }: PairedReveal): boolean {
  return printers.some((printer) => printer.serial === serial);
}

type DrawerLoadProps = Omit<ScreenLoadOptions, 'active' | 'phases'> & { drawer: Drawer };

/** Measures how long an opening takes. Draws nothing. */
function DrawerLoad({ drawer, ...state }: DrawerLoadProps) {
  useScreenLoad('printer_drawer', { ...state, active: useStore(drawer, isDrawerOpen), phases: LOAD_PHASES });
  return null;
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
    setChoice((current) => {
      if (current.sort !== 'lastUsed') return current;
      const entries = manager?.entries.store.getState().entries ?? new Map();
      return { ...current, usedAt: usedTimes(latest.current, entries) };
    });
  }, [latest, manager]);
  return { choice, change, putInOrder };
}

/** The newly paired printer, until the user has seen it come. */
function useReveal() {
  const { pairedReveal } = useCurrentPrinterCtx();
  const [settledNonce, setSettledNonce] = useState<number>();
  return {
    reveal: pairedReveal?.nonce === settledNonce ? undefined : pairedReveal,
    settleReveal: setSettledNonce,
  };
}

const DrawerTitle = memo(function DrawerTitle({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const hasNotification = useUnreadEventCount() > 0;
  const profile = t('tabs.profile');
  return (
    <View style={styles.titleLine}>
      <Text accessibilityRole="header" maxFontSizeMultiplier={LINE_MAX_FONT_SCALE} style={styles.title}>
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
});

interface FilterTagsProps extends Pick<DrawerChoice, 'sort' | 'filters'> {
  options: Parameters<typeof PrinterFilterSheet>[0]['options'];
  onApply: (choice: Partial<DrawerChoice>) => void;
}

const FilterTags = memo(function FilterTags({ sort, filters, options, onApply }: FilterTagsProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const sortSheet = useRef<TrayHandle>(null);
  const filterSheet = useRef<TrayHandle>(null);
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
      <PrinterSortSheet sheetRef={sortSheet} sort={sort} onApply={(chosen) => onApply({ sort: chosen })} />
      <PrinterFilterSheet
        sheetRef={filterSheet}
        options={options}
        selected={filters}
        onApply={(chosen) => onApply({ filters: chosen })}
      />
    </View>
  );
});

const DrawerFoot = memo(function DrawerFoot({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useThemedStyles(createStyles);
  const { bottom } = useSafeAreaInsets();
  const isSideways = useIsSideways();
  const version = displayVersion();
  return (
    <View style={[styles.foot, isSideways && styles.line, { paddingBottom: bottom + 12 }]}>
      <View style={isSideways && styles.grows}>
        <FramedButton
          label={t('printersSheet.addPrinter')}
          shape="compact"
          icon={Icon.Plus}
          iconPosition="leading"
          effect="leads"
          onPress={() => {
            onClose();
            navigation.navigate('QRPairing');
          }}
          testID="drawer-add-printer"
        />
      </View>
      {version !== '' && <Text style={styles.version}>{t('printersSheet.versionNumber', { version })}</Text>}
    </View>
  );
});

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
    tools: { gap: 12 },
    // on a phone held sideways
    line: { flexDirection: 'row', alignItems: 'center' },
    grows: { flex: 1 },
    tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    loading: { flex: 1 },
    foot: { gap: 8, paddingHorizontal: 16, paddingTop: 12, borderTopWidth: 1, borderColor: colors.separator },
    version: { color: colors.textMuted, fontFamily: fontFamily.regular, fontSize: 12, textAlign: 'center' },
  });
