import type { Shape } from '../lib/shapes';
import { readRest } from '../session/readRest';

const credentials: Shape<string> = (value) =>
  typeof value === 'string' && /^-{3,}BEGIN /m.test(value) ? value : undefined;

/** The text of the credentials file with which the user's connections to the broker sign in. */
export function fetchBrokerCredentials(): Promise<string> {
  return readRest({ url: '/skyhub/v1/my/broker-sentinel-creds/' }, credentials);
}
