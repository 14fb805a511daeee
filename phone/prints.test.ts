import assert from 'node:assert/strict';
import { until } from '../e2e/steps';
import { SERIALS } from '../localcloud/demoData';
import { journey, signIn } from './journey';

const serial = SERIALS.cielo;

journey('takes a job out of the queue, and finds a timelapse', async (phone, { control }) => {
  await signIn(phone);
  await phone.press('main-tab-0');
  await phone.see('jobs-pane', 'Chess set');
  await phone.press('queue-job-item-header');
  await phone.press('print-action-remove');
  await phone.press('confirmation-confirm');
  const requests = () => control.printerRequests({ serial }).map(({ request, outcome }) => `${request} ${outcome}`);
  await until(() => requests().length > 0);
  assert.deepEqual(requests(), ['print_queue.request.remove_job done']);

  await phone.press('timelapses-button');
  await phone.type('timelapses-search-input', 'rings');
  await phone.see('timelapse-card', 'Interlocking rings');
});
