/*
 * Lists the printers of the drawer, under headings if there is more than one section. The sections
 * are flattened into one array of headings and printers, which RowList draws by kind. Rows that
 * come into view are passed to the status manager, a new choice scrolls to the top, and a printer
 * to be revealed is scrolled to and wrapped in a row of its own until that row reports that it has
 * settled.
 */
import { memo, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import type { RealtimeCapabilityStatus } from '../../printer/catalogue/printerTypes';
import type { PairedReveal } from '../../printer/choice/CurrentPrinter';
import type { SkyhubPrinter } from '../../skyhub/printers';
import { RowList, type RowListRef } from '../../ui/list/RowList';
import { SECTION_HEADING } from '../../ui/sectionHeading';
import { Spinner } from '../../ui/Spinner';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily, sharedStyles } from '../../ui/theme/tokens';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { type DrawerSection, drawerNatsStatusModel } from './drawerList';
import { NewPrinterRow } from './NewPrinterRow';
import { PrintersDrawerItem } from './PrintersDrawerItem';
import { useListHeights } from './rowHeight';
import { useDrawerStatusManager } from './status/DrawerStatusProvider';
import { type DrawerChoice, realtimePrinters } from './useDrawerPrinters';
import { useLinkFault } from './useLinkFault';

/**
 * The two kinds are told apart by their keys: a heading has "section" and a printer has "serial".
 */
type Item = SkyhubPrinter | { section: RealtimeCapabilityStatus };

interface DrawerPrinterListProps {
  sections: readonly DrawerSection[];
  /** What the user has chosen to see. With another choice the list begins at its top. */
  choice: DrawerChoice;
  activeSerial: string | undefined;
  onSelect: (printer: SkyhubPrinter) => void;
  /** A printer that is to be shown off, until that is done. */
  reveal: PairedReveal | undefined;
  /**
   * Gets the nonce of the reveal that has settled, so that the caller can tell it from a later
   * one.
   */
  onRevealSettled: (nonce: number) => void;
  /** The user is looking at it. */
  isRevealSeen: boolean;
  /** When the printers' records were loaded. */
  loadedAt: number;
  onRefresh: () => Promise<unknown>;
  isSearching: boolean;
  isNothingFound: boolean;
}

/** The drawer opens and closes without drawing its list again. */
export const DrawerPrinterList = memo(function DrawerPrinterList({
  sections,
  choice: { query, sort, filters },
  activeSerial,
  onSelect,
  reveal,
  onRevealSettled,
  isRevealSeen,
  loadedAt,
  onRefresh,
  isSearching,
  isNothingFound,
}: DrawerPrinterListProps) {
  const linkFault = useLinkFault();
  const items = useMemo(() => listItems(sections), [sections]);
  const heights = useListHeights();
  const manager = useDrawerStatusManager();
  // Headings are dropped, since they have no status to follow. Without a manager nothing happens.
  const onSeen = (seen: readonly Item[]) =>
    manager?.setVisible(realtimePrinters(seen.flatMap((item) => ('serial' in item ? [item] : []))));

  const list = useRef<RowListRef>(null);
  // A layout effect, so that the new choice is not first painted at the old scroll position. The
  // filters are compared by identity: a new object with the same content also scrolls to the top.
  useLayoutEffect(() => list.current?.scrollToTop(), [query, sort, filters]);
  // -1 when there is nothing to reveal or the printer is not among the items, for example because
  // a filter hides it; the list then stays where it is.
  const revealIndex = reveal ? items.findIndex((item) => 'serial' in item && item.serial === reveal.serial) : -1;
  // Runs again when the index changes, so the list follows the printer if it moves to another row
  // while it is being revealed.
  useEffect(() => {
    if (isRevealSeen && revealIndex >= 0) list.current?.scrollToRow(revealIndex);
  }, [isRevealSeen, revealIndex]);

  const renderRow = (item: Item) => {
    if ('section' in item) return <SectionLabel bucket={item.section} />;
    // For a printer being revealed, the wrapper gets the active state and the item inside is drawn
    // as inactive, so the two do not both show it.
    const isActive = item.serial === activeSerial;
    const row = (
      <PrintersDrawerItem
        printer={item}
        isActive={isActive && item.serial !== reveal?.serial}
        onPress={onSelect}
        linkFault={linkFault}
        // only a record's own status has the record's age
        loadedAt={drawerNatsStatusModel(item) ? 0 : loadedAt}
      />
    );
    // The nonce as key makes a second reveal of the same printer mount a fresh wrapper, which
    // starts from the beginning.
    if (item.serial !== reveal?.serial) return row;
    return (
      <NewPrinterRow
        key={reveal.nonce}
        isActive={isActive}
        play={isRevealSeen}
        onSettled={() => onRevealSettled(reveal.nonce)}
      >
        {row}
      </NewPrinterRow>
    );
  };

  // The key holds both usual heights, so a change in either mounts a new list, which begins
  // without the old scroll position. In the footer a running search comes before the message that
  // nothing was found.
  return (
    <RowList
      // it asks for the usual heights once
      key={`${heights.row} ${heights.section}`}
      ref={list}
      rows={items}
      keyOf={keyOf}
      kindOf={kindOf}
      usualHeight={(item) => ('section' in item ? heights.section : heights.row)}
      renderRow={renderRow}
      onSeen={onSeen}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      showsVerticalScrollIndicator={false}
      refreshControl={<ThemedRefreshControl onRefresh={onRefresh} />}
      footer={isSearching ? <Searching /> : isNothingFound ? <NothingFound /> : null}
      testID="printers-drawer-list"
    />
  );
});

/**
 * A bucket must occur in one section at most, since its name is the key of the heading.
 */
const keyOf = (item: Item) => ('section' in item ? item.section : item.serial);
const kindOf = (item: Item) => ('section' in item ? 'section' : 'printer');

/** The headings tell apart what the printers can do, so that one kind alone needs none. */
function listItems(sections: readonly DrawerSection[]): Item[] {
  // Two sections with 2 and 3 printers give 7 items, each heading right before its printers. A
  // single section with 3 gives just those 3.
  return sections.flatMap(({ bucket, data }) => [...(sections.length > 1 ? [{ section: bucket }] : []), ...data]);
}

function Searching() {
  const { t } = useTranslation();
  const { textMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <Spinner
      accessibilityLabel={t('printersSheet.searchingPrinters')}
      color={textMuted}
      style={styles.footer}
      testID="printers-drawer-searching"
    />
  );
}

function NothingFound() {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  return (
    <Text style={[styles.footer, styles.nothing]} testID="printers-drawer-empty">
      {t('printersSheet.noPrintersFound')}
    </Text>
  );
}

/**
 * The type demands a label for each capability status, so a status added later does not compile
 * until it has one.
 */
const SECTION_LABELS = {
  capable: 'printersSheet.sectionCapable',
  needs_update: 'printersSheet.sectionNeedsUpdate',
  unsupported: 'printersSheet.sectionMonitorOnly',
} as const satisfies Record<RealtimeCapabilityStatus, string>;

/**
 * Takes its height from the same source as the list's usual height for headings, so that the row
 * is as tall as the list expects.
 */
function SectionLabel({ bucket }: { bucket: RealtimeCapabilityStatus }) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { section: height } = useListHeights();
  return (
    <View style={[styles.section, { height }]}>
      <Text {...SECTION_HEADING} style={styles.sectionLabel}>
        {t(SECTION_LABELS[bucket])}
      </Text>
    </View>
  );
}

/**
 * The footer style is shared by the spinner and the message, which take the same place below the
 * rows.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    section: { justifyContent: 'flex-end', paddingHorizontal: 20, paddingBottom: 8 },
    footer: { padding: 24 },
    nothing: { color: colors.textSecondary, fontFamily: fontFamily.regular, fontSize: 16, textAlign: 'center' },
    sectionLabel: { ...sharedStyles.capsLabel, fontSize: 12, color: colors.textSecondary },
  });
