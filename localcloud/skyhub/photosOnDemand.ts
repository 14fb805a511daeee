/*
 * Plays the part of a printer that takes a photo on request. A POST notes the serial and the time
 * when the photo will be ready, and a GET asks for the state by guid. No timer runs: the state is
 * worked out on each call from the clock and the printer's present record.
 */
import { randomUUID } from 'node:crypto';
import { SkyhubCameraStatusValues as Camera } from '../../src/printer/model/wireTexts';
import type { PhotoRequest } from '../../src/skyhub/photosOnDemand';
import type { Sent } from './printers';
import type { SkyhubData, SkyhubRoutes } from './routes';

/** How long a printer takes for a photo. */
const CAPTURE_MS = 1500;
/** A printer that was not heard from for so long gets no request. */
const OFFLINE_AFTER_MS = 60_000;

const NOT_FOUND = { status: 404, json: { detail: 'Not found.' } };

export function photosOnDemandRoutes({ printerRecord }: Pick<SkyhubData, 'printerRecord'>): SkyhubRoutes {
  // Lives as long as this set of routes; entries are not removed, so a finished request can still
  // be asked for.
  const requests = new Map<string, { serial: string; readyAt: number }>();

  function stateOf(guid: string, origin: string): Sent<PhotoRequest> | null {
    const { serial, readyAt } = requests.get(guid) ?? { serial: '', readyAt: 0 };
    const status = printerRecord(serial, origin)?.printer_status;
    if (!status) return null;
    const pending = { guid, status: 'PENDING', photo: null, error: null };
    // The camera is tested before the clock, so a request to a printer whose camera is off fails
    // at once instead of after the capture time.
    if (status.camera_status !== Camera.ENABLED) return { ...pending, status: 'FAILED', error: 'CAMERA_DISABLED' };
    // A printer last heard from 61 seconds ago counts as offline. Its request stays pending rather
    // than failing, and can still succeed once the printer is heard from again.
    const isOffline = Date.now() - Date.parse(status.last_pinged_at ?? '') > OFFLINE_AFTER_MS;
    if (isOffline || Date.now() < readyAt) return pending;
    // The time in the address was fixed by the POST, so repeated polls give the same one.
    return { ...pending, status: 'SUCCEEDED', photo: `${origin}/photos/${readyAt}` };
  }

  return {
    'POST /skyhub/v1/my/printers/:serial/photoondemand/': ({ printers }, { params, headers }) => {
      const serial = params.serial!;
      if (!printers.includes(serial)) return NOT_FOUND;
      const guid = randomUUID();
      requests.set(guid, { serial, readyAt: Date.now() + CAPTURE_MS });
      return { status: 201, json: stateOf(guid, `http://${headers.host}`) };
    },

    'GET /skyhub/v1/my/printers/:serial/photoondemand/:guid/': ({ printers }, { params, headers }) => {
      const { serial = '', guid = '' } = params;
      // The guid must belong to the serial in the path as well, so a guid from one printer is not
      // found under another.
      const isTheirs = printers.includes(serial) && requests.get(guid)?.serial === serial;
      return isTheirs ? { json: stateOf(guid, `http://${headers.host}`) } : NOT_FOUND;
    },
  };
}
