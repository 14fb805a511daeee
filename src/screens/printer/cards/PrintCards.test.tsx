/*
 * Renders the print cards and controls inside the app wrapper and checks what a user can see and
 * press in each state: which controls are enabled, how the queued job opens and starts, and what
 * stands in for missing facts.
 */
import { fireEvent, screen, within } from '@testing-library/react-native';

import { renderInApp } from '../../../ui/testing';
import { NextInQueueCard } from './NextInQueueCard';
import { ActiveControls } from './ActiveControls';
import { PrintInfoCard } from './PrintInfoCard';

/**
 * A button without an accessibility state counts as enabled. One that is not rendered throws, so
 * this also checks that it is there.
 */
const isEnabled = (testID: string) => screen.getByTestId(testID).props.accessibilityState?.disabled !== true;

it.each([
  ['printing', { pause: true, abort: true }],
  ['preprint', { pause: false, abort: true }],
  ['pausing', { pause: false, abort: false }],
  ['aborting', { pause: false, abort: false }],
  ['paused', { resume: true, abort: true }],
] as const)('lets a print that is %s be told what makes sense now', async (state, buttons) => {
  // The paused case keeps a pause pending on purpose: resume has to be enabled all the same.
  await renderInApp(<ActiveControls state={state} pausePending={state === 'paused'} />);

  // Compares pairs, so that a failure names the button and not just true or false.
  for (const [button, enabled] of Object.entries(buttons)) {
    expect([button, isEnabled(`printer-controls-${button}`)]).toEqual([button, enabled]);
  }
  expect(screen.queryByTestId(state === 'paused' ? 'printer-controls-pause' : 'printer-controls-resume')).toBeNull();
});

it('opens the next job, and starts it with one press', async () => {
  const onStartPress = jest.fn();
  const onJobDetailsPress = jest.fn();
  const job = { printName: 'Bracket', quantityMl: 0, totalDurationMs: 3_600_000, username: 'ada', modelsCount: 1 };
  await renderInApp(<NextInQueueCard {...job} showStart {...{ onStartPress, onJobDetailsPress }} />);
  expect(screen.getByText('0 mL')).toBeOnTheScreen();
  expect(screen.getByText('1 h 0 min')).toBeOnTheScreen();
  // The long content is already mounted but hidden from accessibility, and the query skips it. For
  // the same reason '0 mL' above matches once and not twice.
  expect(screen.queryByText('1 part')).toBeNull();

  await fireEvent.press(screen.getByTestId('next-in-queue-header'));
  expect(screen.getByText('1 part')).toBeOnTheScreen();
  expect(screen.getByText('ada')).toBeOnTheScreen();
  await fireEvent.press(screen.getByTestId('full-job-details'));
  await fireEvent.press(screen.getByTestId('printer-controls-start'));

  expect(onJobDetailsPress).toHaveBeenCalledTimes(1);
  expect(onStartPress).toHaveBeenCalledTimes(1);
});

it.each([{ startDisabled: true }, { startPending: true }])('does not start the next job with %j', async (props) => {
  const onStartPress = jest.fn();
  await renderInApp(<NextInQueueCard showStart onStartPress={onStartPress} {...props} />);
  await fireEvent.press(screen.getByTestId('printer-controls-start'));
  expect(onStartPress).not.toHaveBeenCalled();
});

it('names a print without a name by its state, and says what is not known', async () => {
  await renderInApp(<PrintInfoCard title="Finished" printName="" totalDurationMs={0} />);
  const card = within(screen.getByTestId('print-info-card'));
  expect(card.getByText('Finished')).toBeOnTheScreen();
  // One for the volume, which is not given, and one for the duration, where 0 counts as unknown.
  expect(card.getAllByText('--')).toHaveLength(2);
});
