import { credsAuthenticator, type Authenticator } from '@nats-io/nats-core';

import { NATS_SKIP_AUTHENTICATION } from '../../config';
import { getAccessToken } from '../../session/session';
import { fetchBrokerCredentials } from '../../skyhub/brokerCredentials';

export interface BrokerLogin {
  authenticator?: Authenticator;
  token?: string;
  inboxPrefix?: string;
}

let cached: { username: string; request: Promise<string> } | null = null;

/** Everything that the broker asks for at connect. The credentials are fetched once per user, the token every time. */
export async function getNatsAuthenticator(username: string): Promise<BrokerLogin> {
  if (NATS_SKIP_AUTHENTICATION) return {};
  const inboxPrefix = inboxPrefixOf(username);
  const creds = await getSentinelCreds(username);
  // Fetching the credentials may have renewed a token that was no longer accepted.
  const token = await getAccessToken();
  return { authenticator: credsAuthenticator(new TextEncoder().encode(creds)), token, inboxPrefix };
}

/** Called at sign-out, and when the broker refused the login: the next connect then fetches new credentials. */
export function clearSentinelCreds(): void {
  cached = null;
}

function getSentinelCreds(username: string): Promise<string> {
  if (cached?.username === username) return cached.request;
  const request = fetchBrokerCredentials();
  const entry = { username, request };
  cached = entry;
  request.catch(() => {
    if (cached === entry) cached = null;
  });
  return request;
}

/** The prefix becomes part of a subject, so a wildcard or blank in a user name would listen to other users' replies. */
function inboxPrefixOf(username: string): string {
  if (username === '' || /[*>\s]/.test(username)) throw new Error('The user name cannot form an inbox prefix');
  return `_INBOX.${username}`;
}
