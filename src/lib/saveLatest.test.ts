import { createLatestSaver } from './saveLatest';

let requests: { value: string; end: (error?: Error) => void }[];
let failures: number;
const leaving = new Set<() => void>();
const saver = createLatestSaver<string>((leave) => {
  leaving.add(leave);
  return () => leaving.delete(leave);
});

const change = (value: string) =>
  saver.change(
    {
      value,
      save: () =>
        new Promise<void>((resolve, reject) => {
          requests.push({ value, end: (error) => (error ? reject(error) : resolve()) });
        }),
      onFailure: () => (failures += 1),
    },
    700,
  );
const sent = () => requests.map(({ value }) => value);
async function end(error?: Error) {
  requests.at(-1)!.end(error);
  await jest.advanceTimersByTimeAsync(0);
}

beforeEach(() => {
  jest.useFakeTimers();
  saver.reset();
  requests = [];
  failures = 0;
});
afterEach(() => jest.useRealTimers());

it('sends the last of several quick changes, and one that came meanwhile after it', async () => {
  change('a');
  jest.advanceTimersByTime(600);
  change('b');
  jest.advanceTimersByTime(700);
  expect(sent()).toEqual(['b']);
  change('c');
  change('d');
  jest.advanceTimersByTime(5000);
  expect(sent()).toEqual(['b']);
  await end();
  expect(sent()).toEqual(['b', 'd']);
  await end();
  expect(saver.pending()).toBeUndefined();
});

it('sends at once what would wait', () => {
  change('a');
  saver.flush();
  jest.advanceTimersByTime(5000);
  expect(sent()).toEqual(['a']);
});

it('sends in the background, where no timer runs, what waits for its delay or for an earlier request', async () => {
  const leave = () => leaving.forEach((run) => run());
  change('a');
  leave();
  expect(sent()).toEqual(['a']);
  change('b');
  leave();
  requests[0]!.end();
  for (let turn = 0; turn < 5; turn += 1) await Promise.resolve();
  expect(sent()).toEqual(['a', 'b']);
  await end();
  expect(leaving.size).toBe(0);
});

it('says once that it fails, and tries again with growing pauses until it has worked', async () => {
  change('a');
  saver.flush();
  for (const pause of [2000, 4000, 8000]) {
    const before = requests.length;
    await end(new Error('no reply'));
    jest.advanceTimersByTime(pause - 1);
    expect(requests).toHaveLength(before);
    jest.advanceTimersByTime(1);
    expect(requests).toHaveLength(before + 1);
  }
  expect(failures).toBe(1);
  await end();
  jest.advanceTimersByTime(100_000);
  expect(requests).toHaveLength(4);
});

it('sends nothing of one user for the next', async () => {
  change('a');
  saver.flush();
  saver.reset();
  await end(new Error('no reply'));
  jest.advanceTimersByTime(100_000);
  expect(sent()).toEqual(['a']);
  change('b');
  saver.flush();
  expect(sent()).toEqual(['a', 'b']);
});
