import { fireEvent, screen } from '@testing-library/react-native';

import { clearStats, getAnalyticsStats } from '../../telemetry/stats';
import { renderInApp } from '../../ui/testing';
import { AppOnboardingGuide } from './AppOnboardingGuide';

const onClose = jest.fn();
const finish = () => getAnalyticsStats().find(({ name }) => name === 'onboarding_finished')?.lastProperties;
const press = (id: string) => fireEvent.press(screen.getByTestId(id));
const title = () => screen.getByRole('heading').children[0];

async function goOn(times: number) {
  for (let count = 0; count < times; count++) await press('guide-next-button');
}

beforeEach(async () => {
  clearStats();
  onClose.mockClear();
  await renderInApp(<AppOnboardingGuide onClose={onClose} />);
});

it('leads through all steps, and closes once', async () => {
  expect(screen.queryByTestId('guide-back-button')).toBeNull();
  await goOn(7);
  expect(title()).toBe('Need guidance later?');
  expect(screen.queryByTestId('guide-back-button')).toBeNull();
  expect(screen.queryByTestId('guide-skip-chip')).toBeNull();
  await goOn(2);
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(finish()).toEqual({ flow: 'guide', outcome: 'completed', step: 7, steps_total: 8 });
});

it('skips to the last step, from where the user closes it, and tells where he skipped', async () => {
  await goOn(2);
  await press('guide-skip-chip');
  expect(title()).toBe('Need guidance later?');
  expect(onClose).not.toHaveBeenCalled();
  await goOn(1);
  expect(finish()).toMatchObject({ outcome: 'skipped', step: 2 });
});
