/*
 * Holds the survey's answer and decides what becomes of it, while the score card only displays it
 * and reports changes. Submitting and closing both end in handleClose, which resets the state for
 * the next presentation; a ref tells it whether the answer has already been tracked.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';

import { NPS_FEEDBACK_URL } from '../../../config';
import { useTranslation } from '../../../i18n/useTranslation';
import { openExternalUrl } from '../../../platform/openExternalUrl';
import { requestStoreReview } from '../../../platform/storeReview';
import { AnalyticsEvent, trackEvent } from '../../../telemetry/analytics';
import { PopupModal, type PopupHandle } from '../../../ui/popup/PopupModal';
import { useToast } from '../../../ui/toast/toast';
import { NPSScoreCard, type ScoreInput } from './NPSScoreCard';
import { NO_ANSWER, type NpsAnswer } from './npsReasons';

const DEFAULT_NPS_SCORE_INPUT: ScoreInput = 'slider';
/**
 * Inclusive: 8 leads to a review request, 7 does not.
 */
const HAPPY_SCORE = 8;
/** Lets the popup go before the system asks for a review. */
const REVIEW_DELAY_MS = 600;

interface Props {
  sheetRef: Ref<PopupHandle>;
  type?: ScoreInput;
}

/** Asks how likely the user is to recommend the app. What he has said counts also when he closes it without sending. */
export function NPSPopup({ sheetRef, type = DEFAULT_NPS_SCORE_INPUT }: Props) {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const popup = useRef<PopupHandle>(null);
  const [answer, setAnswer] = useState<NpsAnswer>(NO_ANSWER);
  // A ref, since handleClose may run from an earlier render's closure and must still see the
  // current value.
  const isSent = useRef(false);
  useImperativeHandle(sheetRef, () => ({
    present: () => popup.current?.present(),
    close: () => popup.current?.close(),
    dismiss: () => popup.current?.close(),
  }));

  // Without a score there is no answer to count, so whatever else the state holds is not sent.
  function track(submitted: boolean) {
    if (answer.score === null) return;
    trackEvent(AnalyticsEvent.NpsResponse, {
      ...answer,
      comment: answer.comment.trim(),
      score_input: type,
      submitted,
    });
  }

  function submit() {
    // Must be set before the popup closes, or handleClose would track the same answer again as not
    // submitted.
    isSent.current = true;
    track(true);
    popup.current?.close();
    if ((answer.score ?? 0) >= HAPPY_SCORE) setTimeout(() => void requestStoreReview(), REVIEW_DELAY_MS);
  }

  function handleClose() {
    if (!isSent.current) track(false);
    // Both resets are needed: a flag left on would swallow the next unsent answer.
    isSent.current = false;
    setAnswer(NO_ANSWER);
  }

  async function openFeedback() {
    if (await openExternalUrl(NPS_FEEDBACK_URL)) return;
    // Closing goes through handleClose, so a score given so far is tracked before the toast
    // appears.
    popup.current?.close();
    const report = { area: 'app', op: 'open-link', cause: 'failed', context: { url: NPS_FEEDBACK_URL } };
    showToast({ variant: 'error', message: t('toasts.cannotOpenLink'), report });
  }

  // Changes are merged into the latest state, so two quick ones do not undo each other.
  return (
    <PopupModal modalRef={popup} title={t('nps.title')} onClose={handleClose} cardStyle={{ maxWidth: 350 }}>
      <NPSScoreCard
        type={type}
        answer={answer}
        onChange={(change) => setAnswer((current) => ({ ...current, ...change }))}
        onSubmit={submit}
        onClose={() => popup.current?.close()}
        onOpenFeedback={NPS_FEEDBACK_URL ? () => void openFeedback() : undefined}
      />
    </PopupModal>
  );
}
