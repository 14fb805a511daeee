/*
 * Draws the search field and three tags for order, outcome and owner, each of which opens its own
 * tray. The tags read their labels from the store and the trays write the choice back into it, so
 * the list hears of a change through the store and not through this component. The store object
 * stays the same during a visit, so `memo` spares these tools a render when the list around them
 * renders.
 */
import { memo, useRef, type RefObject } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { OwnerScopeSheet } from '../../prints/OwnerScopeSheet';
import { OWNER_SCOPE_DEFAULT } from '../../prints/printsScope';
import { FilterTag } from '../../ui/FilterTag';
import { ChoiceTray } from '../../ui/popup/ChoiceTray';
import type { TrayHandle } from '../../ui/popup/FilterTray';
import { SORT_DEFAULT, type TimelapseFilters } from './timelapseFilters';
import { OUTCOME_I18N, TimelapseFilterSheet } from './TimelapseFilterSheet';
import type { TimelapseSort } from './timelapseRows';
import { TimelapseSearchField } from './TimelapseSearchField';

const SORT_I18N = {
  dateNewest: 'timelapses.sort.dateNewest',
  dateOldest: 'timelapses.sort.dateOldest',
} as const satisfies Record<TimelapseSort, string>;
/**
 * Gives the options of the sort tray in the order of the keys above.
 */
const SORTS = Object.keys(SORT_I18N) as TimelapseSort[];

/** Above the timelapses: what of them to show, and in which order. */
export const TimelapseTools = memo(function TimelapseTools({ filters }: { filters: TimelapseFilters }) {
  const { t } = useTranslation();
  // Reads just the values that the tags show. The text and the query are left to the search field,
  // so typing does not render the tags and trays.
  const sort = useStore(filters, (all) => all.sort);
  const outcomes = useStore(filters, (all) => all.outcomes);
  const scope = useStore(filters, (all) => all.scope);
  // The trays are opened by handle and not by state, so opening one does not render this
  // component.
  const sortSheet = useRef<TrayHandle>(null);
  const outcomeSheet = useRef<TrayHandle>(null);
  const scopeSheet = useRef<TrayHandle>(null);

  const scopeLabels = { all: t('timelapses.scope.all'), mine: t('timelapses.scope.mine') };
  // The first outcome of the set, undefined when the set is empty. It is the only one just when
  // the size is 1, which the label checks before naming it.
  const [onlyOutcome] = outcomes;
  // No outcome gives the general label, one gives its name, and two or more give their number:
  // with `failed` and `aborted` chosen, the count is 2.
  const outcomeLabel = () => {
    if (!onlyOutcome) return t('timelapses.filter.outcome');
    if (outcomes.size === 1) return t(OUTCOME_I18N[onlyOutcome]);
    return t('timelapses.filter.outcomeCount', { count: outcomes.size });
  };
  return (
    <View style={styles.tools}>
      <TimelapseSearchField filters={filters} />
      <View style={styles.tags}>
        <FilterTag label={t(SORT_I18N[sort])} onPress={() => present(sortSheet)} testID="timelapses-sort-tag" />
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
      <ChoiceTray
        sheetRef={sortSheet}
        title={t('timelapses.sort.title')}
        options={SORTS.map((value) => ({ value, label: t(SORT_I18N[value]) }))}
        current={sort}
        onSelect={(next) => filters.setState({ sort: next })}
        resetTo={SORT_DEFAULT}
        testID="timelapse-sort-tray"
      />
      <TimelapseFilterSheet
        sheetRef={outcomeSheet}
        selected={outcomes}
        onApply={(next) => filters.setState({ outcomes: next })}
      />
      <OwnerScopeSheet
        sheetRef={scopeSheet}
        title={t('timelapses.scope.title')}
        labels={scopeLabels}
        current={scope}
        onSelect={(next) => filters.setState({ scope: next })}
        testID="timelapse-scope-tray"
      />
    </View>
  );
});

/**
 * The search field may still have the focus, so the keyboard is put away before the tray comes up.
 * A handle that is not attached yet is passed over.
 */
function present(sheet: RefObject<TrayHandle | null>) {
  Keyboard.dismiss();
  sheet.current?.present();
}

const styles = StyleSheet.create({
  tools: { gap: 12, paddingTop: 8 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
