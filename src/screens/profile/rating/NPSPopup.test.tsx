/*
 * Runs the survey popup through its two endings, sending and closing without sending, and checks
 * which analytics events and review requests result. Configuration, link opening, store review and
 * tracking are mocked, while popup, score card and translations are real. Each test starts with
 * the popup already presented.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';

import { openExternalUrl } from '../../../platform/openExternalUrl';
import { requestStoreReview } from '../../../platform/storeReview';
import { trackEvent } from '../../../telemetry/analytics';
import type { PopupHandle } from '../../../ui/popup/PopupModal';
import { renderInApp } from '../../../ui/testing';
import { NPSPopup } from './NPSPopup';

// The link to the form is rendered only when this address is set, so the second test depends on
// it.
jest.mock('../../../config', () => ({
  ...jest.requireActual('../../../config'),
  NPS_FEEDBACK_URL: 'https://forms.example/feedback',
}));
jest.mock('../../../platform/openExternalUrl', () => ({ openExternalUrl: jest.fn() }));
jest.mock('../../../platform/storeReview', () => ({ requestStoreReview: jest.fn() }));
// Only trackEvent is replaced; the event names stay real.
jest.mock('../../../telemetry/analytics', () => ({
  ...jest.requireActual('../../../telemetry/analytics'),
  trackEvent: jest.fn(),
}));

const popup = createRef<PopupHandle>();
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));
/**
 * Drops the event name and keeps the properties of each call, in order.
 */
const sent = () => jest.mocked(trackEvent).mock.calls.map(([, properties]) => properties);

beforeEach(async () => {
  // Fake timers come before rendering so that the review delay can be advanced by hand.
  jest.useFakeTimers();
  jest.clearAllMocks();
  await renderInApp(<NPSPopup sheetRef={popup} type="dial" />);
  await act(async () => popup.current?.present());
});
afterEach(() => jest.useRealTimers());

it('sends an answer once, asks happy users for a review, and begins anew', async () => {
  await press('nps-score-8');
  // Pressing "design" a second time takes it back, which leaves only "ease_of_use" in the answer.
  for (const reason of ['design', 'ease_of_use', 'design']) await press(`nps-reason-${reason}`);
  // A comment of blanks must arrive as an empty one.
  await fireEvent.changeText(screen.getByTestId('nps-comment-input'), '  ');
  await press('nps-submit-button');
  const answer = { score: 8, reasons: ['ease_of_use'], comment: '', consent: false, score_input: 'dial' };
  expect(sent()).toEqual([{ ...answer, submitted: true }]);
  await act(async () => jest.advanceTimersByTime(600));
  expect(requestStoreReview).toHaveBeenCalledTimes(1);

  // Presenting again shows no submit button, so the old score is gone, and closing without a score
  // adds no second event.
  await act(async () => popup.current?.present());
  expect(screen.queryByTestId('nps-submit-button')).toBeNull();
  await press('nps-close-button');
  expect(sent()).toHaveLength(1);
});

it('counts a score also when the popup is closed, and says when the form cannot be opened', async () => {
  jest.mocked(openExternalUrl).mockResolvedValue(false);
  // 7 lies just under the score that leads to a review request.
  await press('nps-score-7');
  // The failed opening closes the popup, which reports the answer as not submitted.
  await press('nps-feedback-link');
  expect(sent()).toEqual([expect.objectContaining({ score: 7, submitted: false })]);
  expect(screen.getByText("Couldn't open the link on this device.")).toBeOnTheScreen();
  await act(async () => jest.advanceTimersByTime(600));
  expect(requestStoreReview).not.toHaveBeenCalled();
});
