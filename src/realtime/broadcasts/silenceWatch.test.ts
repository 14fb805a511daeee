import { SilenceWatch } from './silenceWatch';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('asks while nothing is heard, also when the clock was set back by an hour', () => {
  const ask = jest.fn();
  const watch = new SilenceWatch();
  watch.start(ask);
  jest.advanceTimersByTime(19_000);
  watch.heard();
  jest.advanceTimersByTime(1000);
  expect(ask).not.toHaveBeenCalled();
  jest.setSystemTime(Date.now() - 3_600_000);
  jest.advanceTimersByTime(20_000);
  expect(ask).toHaveBeenCalledTimes(1);
  watch.stop();
});
