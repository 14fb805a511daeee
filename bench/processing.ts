/*
 * Collects three ratios from one measuring page: status messages and job lists on their way to the
 * store, each against decoding alone, and the model of a printer with long lists against that of
 * an empty one.
 */
import { measure, withMeasuringPage } from './browser';
import type { Figure } from './figures';

const JOBS = 200;
const HISTORY = 1000;

/** What the app does with a printer's messages, without a network and without a screen. */
export function measureProcessing(): Promise<Figure[]> {
  return withMeasuringPage(async (page) => {
    const toStore = async (what: string, name: 'statusUpdated' | 'jobsUpdated'): Promise<Figure> => ({
      what: `${what} of a printer with ${JOBS} jobs: to the store, against decoding alone`,
      value: await measure(page, 'broadcastToStore', name, JOBS),
      limit: 2,
      unit: '×',
    });
    // Each value is awaited before the next begins, so the measurements do not compete for the
    // processor.
    return [
      await toStore('status', 'statusUpdated'),
      await toStore('job list', 'jobsUpdated'),
      {
        what: `status into the printer model: ${JOBS} jobs and ${HISTORY} earlier prints, against none`,
        value: await measure(page, 'modelBuild', JOBS, HISTORY),
        limit: 1.5,
        unit: '×',
      },
    ];
  });
}
