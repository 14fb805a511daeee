import type { Breadcrumb } from '@sentry/react-native';

import { scrubValue } from './scrub';

/** The live camera asks for these again and again; 425 says "not ready yet". Only their failures tell something. */
const LIVE_CAMERA_POLL =
  /\/live_stream\/v1\/stream\/[^/]+\/(printer\/answer|printer\/ice-candidate|viewer\/ice-candidate|status)(?!\w)/;

export function isNoisyBreadcrumb({ category, message, data }: Breadcrumb): boolean {
  if (category === 'console') {
    return /^(\[webrtc\]|rn-webrtc:)/.test(message ?? '');
  }
  if (category !== 'http' && category !== 'xhr') {
    return false;
  }
  const url: unknown = data?.url;
  const status: unknown = data?.status_code;
  const answered = typeof status === 'number' && ((status >= 200 && status <= 299) || status === 425);
  return answered && LIVE_CAMERA_POLL.test(typeof url === 'string' ? url : (message ?? ''));
}

/** Without signed addresses and tokens; the same object when there were none. */
export function scrubBreadcrumb(breadcrumb: Breadcrumb): Breadcrumb {
  const { category, data } = breadcrumb;
  if (category === 'console' && data?.arguments) {
    // Beside its text, a console line brings the values themselves: a failed request with its headers, for one.
    const { arguments: _values, ...rest } = data;
    return scrubValue({ ...breadcrumb, data: rest });
  }
  return scrubValue(breadcrumb);
}
