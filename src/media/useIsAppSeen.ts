import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

/** Who is longer than this with the system's sheet has gone on to another app. */
const SHEET_MS = 30_000;

let openSheets = 0;

/**
 * For what the system lays over the app, such as its share sheet or a question for a permission. Some phones then say that
 * the app is in the background, although the user still sees it.
 */
export async function underSystemSheet<Result>(open: () => Promise<Result>): Promise<Result> {
  openSheets += 1;
  try {
    return await open();
  } finally {
    openSheets -= 1;
  }
}

/** False while the user is in another app. */
export function useIsAppSeen(): boolean {
  const [isSeen, setSeen] = useState(() => AppState.currentState !== 'background');
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const subscription = AppState.addEventListener('change', (state) => {
      clearTimeout(timer);
      const isCovered = state === 'background' && openSheets > 0;
      if (isCovered) timer = setTimeout(() => setSeen(false), SHEET_MS);
      else setSeen(state !== 'background');
    });
    return () => {
      clearTimeout(timer);
      subscription.remove();
    };
  }, []);
  return isSeen;
}
