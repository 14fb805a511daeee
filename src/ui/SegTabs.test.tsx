import { fireEvent, screen } from '@testing-library/react-native';

import { trackEvent } from '../telemetry/analytics';
import { SegTabs, type SegTabOption } from './SegTabs';
import { renderInApp } from './testing';

jest.mock('../telemetry/analytics', () => ({ trackEvent: jest.fn() }));

const tracked = jest.mocked(trackEvent);
beforeEach(() => tracked.mockClear());

async function renderTabs(options: SegTabOption[], onDisabledPress?: (value: string) => void) {
  const onChange = jest.fn();
  await renderInApp(
    <SegTabs
      options={options}
      value="queue"
      onChange={onChange}
      onDisabledPress={onDisabledPress}
      analyticsName="prints"
      testID="tabs"
    />,
  );
  return onChange;
}

describe('segmented tabs', () => {
  it('tells every press, but tracks only a change', async () => {
    const onChange = await renderTabs([
      { value: 'queue', label: 'Queue' },
      { value: 'history', label: 'History' },
    ]);

    await fireEvent.press(screen.getByTestId('tabs-queue'));
    expect(onChange).toHaveBeenLastCalledWith('queue');
    expect(tracked).not.toHaveBeenCalled();

    await fireEvent.press(screen.getByTestId('tabs-history'));
    expect(onChange).toHaveBeenLastCalledWith('history');
    expect(tracked).toHaveBeenCalledWith('segmented_tab_selected', { control: 'prints', tab: 'history' });
  });

  it('explains a disabled segment instead of selecting it', async () => {
    const onDisabledPress = jest.fn();
    const onChange = await renderTabs(
      [
        { value: 'live', label: 'Live', disabled: true, disabledHint: 'The camera is off' },
        { value: 'snapshot', label: 'Snapshot', disabled: true },
      ],
      onDisabledPress,
    );

    const live = screen.getByRole('button', { name: 'Live. The camera is off' });
    expect(live).toBeEnabled();
    await fireEvent.press(live);
    expect(onDisabledPress).toHaveBeenCalledWith('live');

    expect(screen.getByRole('button', { name: 'Snapshot' })).toBeDisabled();
    await fireEvent.press(screen.getByRole('button', { name: 'Snapshot' }));
    expect(onDisabledPress).toHaveBeenCalledTimes(1);
    expect(onChange).not.toHaveBeenCalled();
    expect(tracked).not.toHaveBeenCalled();
  });
});
