import { useEffect, useState } from 'react';

import { requestStoreReview } from '../platform/storeReview';
import { coverScreens } from '../ui/popup/screenCovers';
import { hasSeenAppGuide, lastKnownAppGuideSeen, markAppGuideSeen } from './boot/seenFlags';

/** Lets the guide go before the system asks for a review. */
const REVIEW_DELAY_MS = 600;

/** Also when it could not be stored or drawn, the guide is over for this run of the app. */
let isOverForThisRun = false;

interface AppGuide {
  /** `null` while it is not known. */
  isShown: boolean | null;
  close: () => void;
  /** For a guide that could not be drawn: a later start tries again. */
  giveUp: () => void;
}

/** Whether the guide covers the signed-in screens: once on each device, and for each new account. */
export function useAppGuide(newAccount: boolean): AppGuide {
  // A guide that comes a moment later would flash up over the printer, and a link would have to wait for the answer.
  const [isShown, setIsShown] = useState(() => {
    const isSeen = lastKnownAppGuideSeen();
    return isSeen === null ? null : newAccount || !(isSeen || isOverForThisRun);
  });
  useEffect(() => {
    let isCurrent = true;
    void hasSeenAppGuide().then((isSeen) => {
      if (isCurrent) setIsShown(newAccount || !(isSeen || isOverForThisRun));
    });
    return () => {
      isCurrent = false;
    };
  }, [newAccount]);

  useEffect(() => (isShown === false ? undefined : coverScreens('guide')), [isShown]);

  function giveUp() {
    isOverForThisRun = true;
    setIsShown(false);
  }
  function close() {
    giveUp();
    void markAppGuideSeen();
    setTimeout(() => void requestStoreReview(), REVIEW_DELAY_MS);
  }
  return { isShown, close, giveUp };
}
