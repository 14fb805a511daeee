import { AbortedError } from './aborted';
import { retry, RetryOptions } from './retry';

const soon = { delayFactorMs: 0 };

it('doubles the delay with each attempt, spread by a quarter, up to the cap', () => {
  const random = jest.spyOn(Math, 'random');
  const options = new RetryOptions();
  random.mockReturnValue(0.5);
  expect([0, 1, 2, 7, 8, 40].map((attempt) => options.delay(attempt))).toEqual([0, 400, 800, 25_600, 30_000, 30_000]);
  random.mockReturnValue(0);
  expect(options.delay(1)).toBe(300);
  expect(() => options.delay(-1)).toThrow('attempt cannot be negative');
  random.mockRestore();
});

it('gives the last error when the attempts are used up, and asks no more', async () => {
  const operation = jest.fn(() => Promise.reject(new Error('down')));
  const retryIf = jest.fn(() => true);
  await expect(retry(operation, { ...soon, maxAttempts: 3, retryIf })).rejects.toThrow('down');
  expect(operation).toHaveBeenCalledTimes(3);
  expect(retryIf).toHaveBeenCalledTimes(2);
});

it('does not repeat what was rejected with something other than an Error', async () => {
  const operation = jest.fn(() => Promise.reject('enough'));
  await expect(retry(operation, soon)).rejects.toBe('enough');
  expect(operation).toHaveBeenCalledTimes(1);
});

it('ends with the abort, also during a wait and before the first attempt', async () => {
  const controller = new AbortController();
  const operation = jest.fn(() => Promise.reject(new Error('down')));
  const waiting = retry(operation, { delayFactorMs: 1e6, signal: controller.signal, maxAttempts: Infinity });
  await new Promise(setImmediate);
  controller.abort();
  await expect(waiting).rejects.toThrow(AbortedError);
  await expect(retry(operation, { signal: controller.signal })).rejects.toThrow(AbortedError);
  expect(operation).toHaveBeenCalledTimes(1);
});
