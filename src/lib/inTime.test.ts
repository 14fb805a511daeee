import { inTime } from './inTime';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const fail = () => {
  throw new Error('late');
};

it('gives what comes first, and leaves no timer behind', async () => {
  await expect(inTime(Promise.resolve('done'), 1000, fail)).resolves.toBe('done');
  await expect(inTime(Promise.reject(new Error('refused')), 1000, fail)).rejects.toThrow('refused');
  expect(jest.getTimerCount()).toBe(0);

  const never = new Promise<string>(() => {});
  const results = Promise.allSettled([inTime(never, 1000, fail), inTime(never, 1000, () => null)]);
  await jest.advanceTimersByTimeAsync(1000);
  expect(await results).toMatchObject([{ reason: { message: 'late' } }, { value: null }]);
});
