/*
 * Tests `PrintCard` by what a user can press and read, and the duration texts of
 * `formatDurationMs`. `press` and `isOpen` find a card by the test ID of its header, which is
 * there only when the header can be pressed.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { renderInApp } from '../ui/testing';
import { PrintCard, type PrintCardProps } from './PrintCard';
import { PrintCardGroup } from './PrintCardGroup';
import { formatDurationMs } from './PrintPicture';

const actions = [{ key: 'start', label: 'Start', renderIcon: () => <></>, onPress: jest.fn() }];
const press = (testID: string) => fireEvent.press(screen.getByTestId(`${testID}-header`));
const isOpen = (testID: string) => screen.getByTestId(`${testID}-header`).props.accessibilityState?.expanded === true;

/**
 * The given props reach card A alone; B stays the same throughout.
 */
const cards = (props: Partial<PrintCardProps> = {}) => (
  <PrintCardGroup>
    <PrintCard name="A" actions={actions} groupId="a" testID="a" {...props} />
    <PrintCard name="B" actions={actions} groupId="b" testID="b" />
  </PrintCardGroup>
);

it('opens one card of a group at a time, which is open again after the list was edited', async () => {
  const { rerender } = await renderInApp(cards());
  await press('a');
  await press('b');
  expect([isOpen('a'), isOpen('b')]).toEqual([false, true]);
  await press('a');
  expect([isOpen('a'), isOpen('b')]).toEqual([true, false]);

  const onToggle = jest.fn();
  // While the list is edited, a press goes to `onToggle` and not to the group. The group therefore
  // still holds 'a' as open, which the last expectation relies on.
  await rerender(cards({ selection: { editing: true, selected: false, disabled: false, onToggle } }));
  await press('a');
  expect(onToggle).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('checkbox')).not.toBeChecked();
  await rerender(cards({ selection: { editing: false, selected: false, disabled: false, onToggle } }));
  expect(isOpen('a')).toBe(true);
});

it('says what is known, and offers nothing that it cannot do', async () => {
  // Nothing here can unfold, so the header is no button. The status text lacks its dot colour, so
  // the result is shown instead, and an estimate of 0 gives no time.
  await renderInApp(<PrintCard volumeMl="0" estimatedMs={0} statusText="No colour" result="aborted" testID="bare" />);
  expect(screen.getByText('Untitled')).toBeTruthy();
  expect(screen.getByText('0 mL')).toBeTruthy();
  expect(screen.getByText('Aborted')).toBeTruthy();
  expect(screen.queryByText(/min/)).toBeNull();
  expect(screen.queryByTestId('bare-header')).toBeNull();
});

// Minutes are cut, not rounded: 119,999 ms is one millisecond short of two minutes and reads '1
// min'. Null and 0 give no text at all, unlike 59,999 ms.
test.each([
  [null, ''],
  [0, ''],
  [59_999, '0 min'],
  [119_999, '1 min'],
  [5_400_000, '1 h 30 min'],
])('writes %s ms as "%s"', (ms, text) => expect(formatDurationMs(ms)).toBe(text));
