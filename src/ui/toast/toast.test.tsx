/*
 * Follows toasts through the rendered app, from `showToast` to their disappearance, on a clock
 * that the tests move by hand. Timers and fades both take part, so the waits allow for the fade as
 * well as the duration.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { coverScreens } from '../popup/screenCovers';
import { renderInApp } from '../testing';
import { useToast, type ToastOptions } from './toast';

jest.useFakeTimers();

function ShowButton(options: ToastOptions) {
  const { showToast } = useToast();
  return <Text onPress={() => showToast(options)}>show</Text>;
}

/**
 * Advancing inside `act` lets React apply the updates that the timers cause before the next
 * expectation.
 */
async function pass(ms: number) {
  await act(async () => {
    await jest.advanceTimersByTimeAsync(ms);
  });
}

async function show(options: ToastOptions) {
  await renderInApp(<ShowButton {...options} />);
  await fireEvent.press(screen.getByText('show'));
}

describe('toast', () => {
  it('hides itself after its duration', async () => {
    await show({ message: 'Saved' });
    // Just short of the default 4000 ms. The next 400 reach 4300, which leaves room for the 150 ms
    // fade.
    await pass(3900);
    expect(screen.getByText('Saved')).toBeOnTheScreen();
    await pass(400);
    expect(screen.queryByText('Saved')).toBeNull();
  });

  it('does not run out under a popup', async () => {
    // Covered before the toast is shown, so its timer has not started when the minute has passed.
    const uncover = coverScreens('window');
    await show({ message: 'Saved' });
    await pass(60_000);
    expect(screen.getByText('Saved')).toBeOnTheScreen();
    await act(async () => uncover());
    await pass(3900);
    expect(screen.getByText('Saved')).toBeOnTheScreen();
    await pass(400);
    expect(screen.queryByText('Saved')).toBeNull();
  });

  it('stays when it is sticky', async () => {
    await show({ message: 'Offline', duration: 0 });
    await pass(60_000);
    expect(screen.getByText('Offline')).toBeOnTheScreen();
  });

  it('runs its action for a screen reader and then leaves without counting as dismissed', async () => {
    const onPress = jest.fn();
    const onDismiss = jest.fn();
    await show({ message: 'Open', onPress, onDismiss });
    await fireEvent(screen.getByTestId('toast'), 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
    // Enough for the fade but far below 4000 ms, so the action itself must have caused the
    // leaving.
    await pass(200);
    expect(onPress).toHaveBeenCalledTimes(1);
    expect(onDismiss).not.toHaveBeenCalled();
    expect(screen.queryByText('Open')).toBeNull();
  });
});
