/*
 * Hands a signed-in user their broker credentials as plain text, looked up by username.
 */
import type { SkyhubData, SkyhubRoutes } from './routes';

export function brokerCredentialsRoutes({ brokerCredentials }: Pick<SkyhubData, 'brokerCredentials'>): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/broker-sentinel-creds/': async ({ username }) => ({ text: await brokerCredentials(username) }),
  };
}
