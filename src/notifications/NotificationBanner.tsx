/*
 * Draws one printer event as a banner with a button for each answer it accepts, and sends the
 * chosen answer to the printer. A press either sends at once or first puts a question into state,
 * which the confirmation tray shows; confirming it ends in the same send. Texts come from the hold
 * copy if there is one, then from the translation of the error code, then from the printer itself.
 * While an answer is pending, all buttons are disabled.
 */
import { useEffect, useState, type ReactNode } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTranslation } from '../i18n/useTranslation';
import { sleep } from '../lib/sleep';
import { useResolveResolution } from '../printer/commands/commandHooks';
import { useFailureToast } from '../printer/commands/useFailureToast';
import type { NormalizedNotificationEvent } from '../printer/model/normalizedStatus';
import { Resolution } from '../protocol/velmarin/devlane/shared/v1/resolution_pb';
import { Icon } from '../ui/Icon';
import { InlineMessage } from '../ui/InlineMessage';
import type { InlineMessageAction } from '../ui/InlineMessageActions';
import { PendingConfirmTray, type PendingConfirmation } from '../ui/popup/PendingConfirmTray';
import { TOLD_AT_ONCE } from '../ui/toldAtOnce';
import { getPrinterErrorTranslation } from './printerErrors/getPrinterErrorTranslation';
import { resolutionName, sortResolutionOptions } from './resolutionOptions';
import { skyhubHoldCopy } from './skyhubHoldCopy';

const ENTRANCE_MS = 250;
/**
 * The banner starts this far above its place and moves down: at progress 0 the offset is (0 - 1) *
 * 8 = -8, at 0.5 it is -4, at 1 it is 0.
 */
const ENTRANCE_RISE = 8;
/** Long enough to see that the answer was taken. */
const TRAY_CLOSE_DELAY_MS = 1500;

/** The answers that get a button. */
const ANSWERS = {
  [Resolution.ABORT]: {
    label: 'resolution.abort',
    failure: 'resolution.failedToAbort',
    confirmation: { title: 'confirmation.resolutionAbort', text: 'confirmation.resolutionAbortMessage' },
  },
  [Resolution.CONTINUE]: { label: 'resolution.continue', failure: 'resolution.failedToContinue' },
  [Resolution.DISABLE]: {
    label: 'resolution.disable',
    failure: 'resolution.failedToDisable',
    confirmation: { title: 'confirmation.resolutionDisable', text: 'confirmation.resolutionDisableMessage' },
  },
  [Resolution.SKIP]: {
    label: 'resolution.skip',
    failure: 'resolution.failedToSkip',
    confirmation: { title: 'confirmation.resolutionSkip', text: 'confirmation.resolutionSkipMessage' },
  },
  [Resolution.OK]: { label: 'resolution.dismiss', failure: 'resolution.failedToDismiss' },
  [Resolution.RETRY]: { label: 'resolution.retry', failure: 'resolution.failedToRetry' },
} as const;

type Answer = keyof typeof ANSWERS;

/**
 * Used as a filter, it drops options without an entry in ANSWERS, such as CANCELED, and narrows
 * the rest so that looking up a label or failure text cannot miss.
 */
function isAnswer(resolution: Resolution): resolution is Answer {
  return Object.hasOwn(ANSWERS, resolution);
}

interface Props {
  notification: NormalizedNotificationEvent;
  /** The answers keep their place while the way to the printer is cut. */
  disabled?: boolean;
}

/** Tells of a condition that the printer has raised, with the answers that it accepts. */
export function NotificationBanner({ notification, disabled = false }: Props) {
  const { t, i18n } = useTranslation();
  const { tellFailure, forgetFailure } = useFailureToast();
  const resolve = useResolveResolution(notification.type);
  // NotificationBannerList keys the banner by printer and event, so an open question vanishes with
  // this state when either changes.
  const [asked, setAsked] = useState<PendingConfirmation | null>(null);
  const { isError, skyhubHold, options = [] } = notification;
  const holdCopy = skyhubHold && skyhubHoldCopy(skyhubHold);
  // The printer speaks for itself where we have no text.
  const translation = getPrinterErrorTranslation(notification.errorCode, i18n.language, notification);

  // The answer is both the value sent and the key of its failure text, so a refused retry reads
  // differently from a refused abort. The previous failure is forgotten before the new request
  // starts.
  function send(answer: Answer) {
    forgetFailure();
    const onError = (error: Error) => tellFailure((t) => t(ANSWERS[answer].failure), error);
    resolve.mutate({ key: notification.key, resolution: answer }, { onError });
  }

  function press(answer: Answer) {
    const entry = ANSWERS[answer];
    // CONTINUE, OK and RETRY have no confirmation and go out at once; ABORT, DISABLE and SKIP are
    // asked about first.
    if (!('confirmation' in entry)) {
      send(answer);
      return;
    }
    // Used for SKIP alone. The fallback below is || and not ??, so an empty text also gives way to
    // the general question.
    const riskOfSkipping = translation?.confirmationMessage ?? notification.confirmationMessage;
    setAsked({
      type: 'dangerous',
      operationName: t(entry.confirmation.title),
      confirmationText: (answer === Resolution.SKIP && riskOfSkipping) || t(entry.confirmation.text),
      // The returned promise covers the delay and not the request: the tray's wait is the same
      // however long the printer takes, and a refusal arrives through onError in send.
      run: () => {
        send(answer);
        return sleep(TRAY_CLOSE_DELAY_MS);
      },
    });
  }

  const actions = sortResolutionOptions(options)
    .filter(isAnswer)
    .map((answer): InlineMessageAction => ({
      label: t(ANSWERS[answer].label),
      testID: `notification-option-${resolutionName(answer).toLowerCase()}`,
      disabled: disabled || resolve.isPending,
      onPress: () => press(answer),
    }));

  return (
    <>
      <Entrance>
        <InlineMessage
          type={isError ? 'error' : 'notification'}
          icon={isError ? undefined : Icon.ExclamationOctagon}
          title={holdCopy ? t(holdCopy.titleKey) : (translation?.title ?? notification.title)}
          message={holdCopy ? t(holdCopy.messageKey) : (translation?.message ?? notification.message)}
          actions={actions}
          testID="notification-banner"
        />
      </Entrance>
      <PendingConfirmTray pending={asked} onDone={() => setAsked(null)} />
    </>
  );
}

/**
 * Fades and slides its children in once per mount; new content in the same banner does not replay
 * it, since the shared value stays the same object.
 */
function Entrance({ children }: { children: ReactNode }) {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withTiming(1, { duration: ENTRANCE_MS }));
  }, [progress]);
  const style = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateY: (progress.get() - 1) * ENTRANCE_RISE }],
  }));
  return (
    <Animated.View {...TOLD_AT_ONCE} style={style}>
      {children}
    </Animated.View>
  );
}
