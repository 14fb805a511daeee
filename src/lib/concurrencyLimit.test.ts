import { AbortedError } from './aborted';
import { createConcurrencyLimit } from './concurrencyLimit';

it('runs tasks one after another in call order, without those whose signal was aborted', async () => {
  const limit = createConcurrencyLimit(1);
  const started: number[] = [];
  const ends: (() => void)[] = [];
  const task = (id: number) => () => {
    started.push(id);
    return new Promise<void>((resolve) => ends.push(resolve));
  };
  const controller = new AbortController();
  const first = limit(task(1));
  const second = limit(task(2), { signal: controller.signal });
  const third = limit(task(3));
  const fourth = limit(task(4));
  controller.abort();
  await expect(second).rejects.toThrow(AbortedError);
  expect(started).toEqual([1]);
  ends[0]?.();
  await first;
  expect(started).toEqual([1, 3]);
  ends[1]?.();
  await third;
  ends[2]?.();
  await fourth;
  expect(started).toEqual([1, 3, 4]);
});

it('frees the slot of a task that failed', async () => {
  const limit = createConcurrencyLimit(1);
  await expect(limit(() => Promise.reject(new Error('broken')))).rejects.toThrow('broken');
  await expect(limit(async () => 'next')).resolves.toBe('next');
});

it.each([0, -1, 1.5])('refuses a limit of %s', (limit) => {
  expect(() => createConcurrencyLimit(limit)).toThrow(`maxConcurrent must be a positive integer, got ${limit}`);
});
