import { useEffect, useState } from 'react';

const TYPING_PAUSE_MS = 300;

/** What the search field shows, and the words by which the list is searched: they follow when the user pauses. */
export function useTimelapseSearch() {
  const [text, setText] = useState('');
  const [query, setQuery] = useState('');
  const words = text.trim();
  useEffect(() => {
    if (words === query) return undefined;
    const timer = setTimeout(() => setQuery(words), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [words, query]);
  return {
    text,
    query,
    /** An empty field searches for nothing at once. */
    search(next: string) {
      setText(next);
      if (next.trim() === '') setQuery('');
    },
  };
}
