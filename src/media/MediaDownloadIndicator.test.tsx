import { screen } from '@testing-library/react-native';

import type { MediaDownloadProgress } from '../lib/downloadProgress';
import { renderInApp } from '../ui/testing';
import { MediaDownloadIndicator } from './MediaDownloadIndicator';

const MB = 1024 * 1024;

function makeProgress(received: number, total: number | null, quietMs = 0): MediaDownloadProgress {
  return { received, total, startedAt: Date.now() - 3000 - quietMs, lastProgressAt: Date.now() - quietMs };
}

afterEach(() => jest.useRealTimers());

it.each([
  ['half of a known size', [5 * MB, 10 * MB, 0], '5.0 / 10.0\u00a0MB · 3 s left', 50],
  ['half of a known size, waiting', [5 * MB, 10 * MB, 11_000], '5.0 / 10.0\u00a0MB · Waiting for printer…', 50],
  ['some of an unknown size', [5 * MB, null, 0], '5.0\u00a0MB', undefined],
  ['nothing yet', [0, 10 * MB, 0], null, undefined],
  ['nothing, and waiting', [0, 10 * MB, 11_000], 'Waiting for printer…', undefined],
] as const)('tells %s', async (_case, [received, total, quietMs], label, percent) => {
  jest.useFakeTimers({ now: 1_000_000, doNotFake: ['queueMicrotask', 'setImmediate'] });
  await renderInApp(<MediaDownloadIndicator progress={makeProgress(received, total, quietMs)} showBytes />);
  expect(screen.getByRole('progressbar').props['aria-valuenow']).toBe(percent);
  expect(screen.queryByText(/./)?.props.children ?? null).toBe(label);
});
