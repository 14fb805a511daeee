/*
 * Keeps two values in the store: the raw text for the field, and the trimmed query for the list,
 * which lags behind it.
 */
import { useEffect } from 'react';
import { useStore } from 'zustand';

import { useTranslation } from '../../i18n/useTranslation';
import { SearchField } from '../../ui/SearchField';
import type { TimelapseFilters } from './timelapseFilters';

const TYPING_PAUSE_MS = 300;

/** Shows each letter at once. The list follows when the user pauses, and when the field is empty. */
export function TimelapseSearchField({ filters }: { filters: TimelapseFilters }) {
  const { t } = useTranslation();
  const text = useStore(filters, (all) => all.text);
  const query = useStore(filters, (all) => all.query);
  const words = text.trim();
  useEffect(() => {
    // Without a difference there is nothing to wait for, as after a trailing space or a reset.
    if (words === query) return undefined;
    // Each change of the words cancels the timer before it: "o", "ow", "owl" typed quickly give
    // one query, "owl".
    const timer = setTimeout(() => filters.setState({ query: words }), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [filters, words, query]);
  return (
    <SearchField
      value={text}
      onChangeText={(next) => filters.setState(next.trim() ? { text: next } : { text: next, query: '' })}
      placeholder={t('timelapses.searchPlaceholder')}
      testID="timelapses-search-input"
    />
  );
}
