import { type ReactElement, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, type RefreshControlProps, StyleSheet, Text, View, type ViewToken } from 'react-native';

import type { RealtimeCapabilityStatus } from '../../printer/catalogue/printerTypes';
import type { PairedReveal } from '../../printer/choice/CurrentPrinter';
import type { SkyhubPrinter } from '../../skyhub/printers';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { sharedStyles } from '../../ui/theme/tokens';
import { useLatest } from '../../ui/useLatest';
import { type DrawerSection, drawerNatsStatusModel } from './drawerList';
import { NewPrinterRow } from './NewPrinterRow';
import { PrintersDrawerItem } from './PrintersDrawerItem';
import { useListHeights } from './rowHeight';
import { useDrawerStatusManager } from './status/DrawerStatusProvider';
import { realtimePrinters } from './useDrawerPrinters';
import { useLinkFault } from './useLinkFault';

type Item = SkyhubPrinter | { section: RealtimeCapabilityStatus };

interface DrawerPrinterListProps {
  sections: readonly DrawerSection[];
  activeSerial: string | undefined;
  onSelect: (printer: SkyhubPrinter) => void;
  /** A printer that is to be shown off, until that is done. */
  reveal: PairedReveal | undefined;
  onRevealSettled: () => void;
  isOpen: boolean;
  /** When the printers' records were loaded. */
  loadedAt: number;
  refreshControl: ReactElement<RefreshControlProps>;
  /** What stands below the printers, or in their place. */
  footer: ReactElement | null;
}

export function DrawerPrinterList(props: DrawerPrinterListProps) {
  const { sections, activeSerial, onSelect, reveal, onRevealSettled, isOpen, loadedAt, refreshControl, footer } = props;
  const linkFault = useLinkFault();
  const items = useMemo(() => listItems(sections), [sections]);
  const layout = useItemLayout(items);
  const onViewableItemsChanged = useVisibleRows();

  const list = useRef<FlatList<Item>>(null);
  const revealIndex = reveal ? items.findIndex((item) => 'serial' in item && item.serial === reveal.serial) : -1;
  useEffect(() => {
    if (isOpen && revealIndex >= 0) list.current?.scrollToIndex({ index: revealIndex, viewPosition: 0.4 });
  }, [isOpen, revealIndex]);

  function renderItem({ item }: { item: Item }) {
    if ('section' in item) return <SectionLabel bucket={item.section} />;
    const isActive = item.serial === activeSerial;
    const isRevealed = item.serial === reveal?.serial;
    const row = (
      <PrintersDrawerItem
        printer={item}
        isActive={isActive && !isRevealed}
        onPress={onSelect}
        linkFault={linkFault}
        // only a record's own status has the record's age
        loadedAt={drawerNatsStatusModel(item) ? 0 : loadedAt}
      />
    );
    if (!isRevealed) return row;
    return (
      <NewPrinterRow isActive={isActive} play={isOpen} onSettled={onRevealSettled}>
        {row}
      </NewPrinterRow>
    );
  }

  return (
    <FlatList
      ref={list}
      data={items}
      keyExtractor={(item) => {
        if ('section' in item) return item.section;
        return item.serial === reveal?.serial ? `${item.serial}#${reveal.nonce}` : item.serial;
      }}
      renderItem={renderItem}
      getItemLayout={layout}
      initialNumToRender={10}
      maxToRenderPerBatch={4}
      windowSize={5}
      viewabilityConfig={VIEWABILITY}
      onViewableItemsChanged={onViewableItemsChanged}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      showsVerticalScrollIndicator={false}
      refreshControl={refreshControl}
      ListFooterComponent={footer}
      testID="printers-drawer-list"
    />
  );
}

const VIEWABILITY = { itemVisiblePercentThreshold: 40 };

/** The headings tell apart what the printers can do, so that one kind alone needs none. */
function listItems(sections: readonly DrawerSection[]): Item[] {
  return sections.flatMap(({ bucket, data }) => [...(sections.length > 1 ? [{ section: bucket }] : []), ...data]);
}

function useItemLayout(items: readonly Item[]) {
  const { row, section } = useListHeights();
  return useMemo(() => {
    const offsets = [0];
    for (const item of items) offsets.push(offsets.at(-1)! + ('section' in item ? section : row));
    return (_data: unknown, index: number) => {
      const offset = offsets[index] ?? 0;
      return { index, offset, length: (offsets[index + 1] ?? offset) - offset };
    };
  }, [items, row, section]);
}

/** Tells whose status is wanted first. The list takes one function for its whole life. */
function useVisibleRows() {
  const manager = useLatest(useDrawerStatusManager());
  const [report] = useState(() => ({ viewableItems }: { viewableItems: ViewToken<Item>[] }) => {
    const rows = viewableItems.map(({ item }) => item);
    manager.current?.setVisible(realtimePrinters(rows.flatMap((item) => ('serial' in item ? [item] : []))));
  });
  return report;
}

const SECTION_LABELS = {
  capable: 'printersSheet.sectionCapable',
  needs_update: 'printersSheet.sectionNeedsUpdate',
  unsupported: 'printersSheet.sectionMonitorOnly',
} as const satisfies Record<RealtimeCapabilityStatus, string>;

function SectionLabel({ bucket }: { bucket: RealtimeCapabilityStatus }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { section: height } = useListHeights();
  return (
    <View style={[styles.section, { height }]}>
      <Text accessibilityRole="header" style={styles.sectionLabel}>
        {t(SECTION_LABELS[bucket])}
      </Text>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    section: { justifyContent: 'flex-end', paddingHorizontal: 20, paddingBottom: 8 },
    sectionLabel: { ...sharedStyles.capsLabel, fontSize: 12, color: colors.textSecondary },
  });
