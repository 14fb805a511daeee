import { sendRest } from '../../session/restClient';
import { clearSentinelCreds, getNatsAuthenticator } from './brokerCredentials';

jest.mock('../../session/restClient');
jest.mock('../../session/session', () => ({ getAccessToken: async () => mockToken }));

let mockToken = 'token';

const requestCredentials = jest.mocked(sendRest);
const reply = (data: unknown) => ({ status: 200, headers: new Headers(), data });
const CREDENTIALS = reply('-----BEGIN NATS USER JWT-----\njwt\n------END NATS USER JWT------\n');

beforeEach(() => {
  clearSentinelCreds();
  requestCredentials.mockReset().mockResolvedValue(CREDENTIALS);
});

it('fetches the credentials once for a user, and anew for another one and after they were dropped', async () => {
  const [login] = await Promise.all([getNatsAuthenticator('ada'), getNatsAuthenticator('ada')]);
  expect(login).toMatchObject({ token: 'token', inboxPrefix: '_INBOX.ada' });
  expect(requestCredentials).toHaveBeenCalledTimes(1);

  await getNatsAuthenticator('b.c');
  expect(requestCredentials).toHaveBeenCalledTimes(2);
  clearSentinelCreds();
  await getNatsAuthenticator('b.c');
  expect(requestCredentials).toHaveBeenCalledTimes(3);
});

it('takes the access token that the request for credentials had to renew', async () => {
  requestCredentials.mockImplementationOnce(async () => {
    mockToken = 'renewed';
    return CREDENTIALS;
  });
  await expect(getNatsAuthenticator('ada')).resolves.toMatchObject({ token: 'renewed' });
});

it.each([
  ['a failure', () => Promise.reject(new Error('no answer'))],
  ['a page', async () => reply('<html>Welcome to the hotel</html>')],
  ['a record', async () => reply({ detail: 'later' })],
])('keeps nothing of a reply that is %s', async (_case, answer) => {
  requestCredentials.mockImplementationOnce(answer);
  await expect(getNatsAuthenticator('ada')).rejects.toThrow();
  await expect(getNatsAuthenticator('ada')).resolves.toHaveProperty('token');
});

it.each(['*', 'ada >', ''])('refuses the user name "%s", whose inbox would hear other users', async (username) => {
  await expect(getNatsAuthenticator(username)).rejects.toThrow();
  expect(requestCredentials).not.toHaveBeenCalled();
});
