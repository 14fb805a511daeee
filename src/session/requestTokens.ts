/*
 * Trades a user name and password for tokens by a form-encoded password grant. postCredentials
 * sends the form inside timeRequest and turns a failure into a LoginError that keeps the first
 * error as its cause. requestTokens then checks the type of what it takes from the reply and
 * returns it to the caller, storing nothing.
 */
import { API_REQUEST_TIMEOUT_MS, AUTH_BASE, CLIENT_ID, CLIENT_SECRET } from '../config';
import { HttpError, isServiceFault, sendHttp } from '../lib/http';
import { timeRequest } from '../telemetry/requestLog';

const TOKEN_PATH = '/authentication/api/token/';

type LoginFailure = 'invalid_credentials' | 'server_error' | 'network_error';

/** Its message is the failure word. */
class LoginError extends Error {
  override name = 'LoginError';

  constructor(failure: LoginFailure, cause?: unknown) {
    super(failure, { cause });
  }
}

interface TokenReply {
  access_token?: unknown;
  access?: unknown;
  refresh_token?: unknown;
  refresh?: unknown;
  expires_in?: unknown;
}

interface GrantedTokens {
  accessToken: string;
  refreshToken: string | null;
  /** In seconds. */
  lifetime: number | undefined;
}

/** Asks the service for the tokens of a new session. Fails with an error whose message says why. */
export async function requestTokens(username: string, password: string): Promise<GrantedTokens> {
  const reply = await postCredentials(username, password);
  // Either spelling will do, and an empty string counts as absent. Without an access token even a
  // successful reply is a server_error.
  const accessToken = firstText(reply.access_token, reply.access);
  if (!accessToken) {
    throw new LoginError('server_error');
  }
  return {
    accessToken,
    refreshToken: firstText(reply.refresh_token, reply.refresh),
    lifetime: typeof reply.expires_in === 'number' ? reply.expires_in : undefined,
  };
}

async function postCredentials(username: string, password: string): Promise<TokenReply> {
  // URLSearchParams escapes the values: a password a&b goes out as a%26b and does not begin
  // another field.
  const form = new URLSearchParams([
    ['grant_type', 'password'],
    ['username', username],
    ['password', password],
    ['client_id', CLIENT_ID],
    ['client_secret', CLIENT_SECRET],
  ]);
  try {
    const reply = await timeRequest('rest', TOKEN_PATH, null, () =>
      sendHttp<TokenReply | null>({
        url: AUTH_BASE + TOKEN_PATH,
        method: 'POST',
        data: form.toString(),
        headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
        timeoutMs: API_REQUEST_TIMEOUT_MS,
      }),
    );
    // An empty body becomes an object without members and so ends in the missing-token check of
    // requestTokens.
    return reply.data ?? {};
  } catch (error) {
    throw new LoginError(loginFailure(error), error);
  }
}

function loginFailure(error: unknown): LoginFailure {
  const status = error instanceof HttpError ? error.status : undefined;
  if (status === undefined) {
    return 'network_error';
  }
  // A 4xx blames the credentials unless isServiceFault puts it down to the service. Other
  // statuses, such as 500, are a server_error.
  return status >= 400 && status < 500 && !isServiceFault(error) ? 'invalid_credentials' : 'server_error';
}

function firstText(...values: unknown[]): string | null {
  return values.find((value): value is string => typeof value === 'string' && value !== '') ?? null;
}
