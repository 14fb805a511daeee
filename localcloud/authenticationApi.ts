import type { Accounts } from './accounts';
import type { ApiReply, Routes } from './httpServer';

/** What the app is built with when it talks to the local cloud. Worth nothing anywhere else. */
export const LOCAL_CLIENT = { id: 'tavo-mobile-with-local-cloud', secret: 'not-a-secret' };

const text = (value: unknown) => (typeof value === 'string' ? value : '');
const fields = (body: unknown) => (typeof body === 'object' && body !== null ? (body as Record<string, unknown>) : {});

function registrationErrors(accounts: Accounts, form: Record<string, string>): Record<string, string[]> {
  const errors: Record<string, string[]> = {};
  for (const [field, value] of Object.entries(form)) if (!value) errors[field] = ['This field is required.'];
  if (form.email && !/^\S+@\S+\.\S+$/.test(form.email)) errors.email = ['Enter a valid email address.'];
  if (form.password && form.password.length < 6) errors.password = ['Ensure this field has at least 6 characters.'];
  if (accounts.find(form.username ?? '')) errors.username = ['A user with that username already exists.'];
  if (accounts.findByEmail(form.email ?? '')) errors.non_field_errors = ['This email address is already in use.'];
  return errors;
}

export function authenticationRoutes(accounts: Accounts): Routes {
  return {
    'POST /authentication/api/token/': ({ body }): ApiReply => {
      const form = fields(body);
      if (form.grant_type !== 'password') return { status: 400, json: { error: 'unsupported_grant_type' } };
      if (form.client_id !== LOCAL_CLIENT.id || form.client_secret !== LOCAL_CLIENT.secret)
        return { status: 401, json: { error: 'invalid_client' } };
      const tokens = accounts.signIn(text(form.username), text(form.password));
      if (!tokens) return { status: 400, json: { error: 'invalid_grant' } };
      return {
        json: {
          access_token: tokens.access,
          refresh_token: tokens.refresh,
          expires_in: accounts.settings.accessLifetimeS,
          token_type: 'Bearer',
        },
      };
    },

    'POST /authentication/api/token/refresh/': ({ body }) => {
      const tokens = accounts.refresh(text(fields(body).refresh));
      return tokens ? { json: tokens } : { status: 401, json: { code: 'token_not_valid', detail: 'Token is invalid' } };
    },

    'POST /authentication/api/register/': ({ body }) => {
      const sent = fields(body);
      const names = ['first_name', 'last_name', 'email', 'username', 'password'];
      const form = Object.fromEntries(names.map((name) => [name, text(sent[name])]));
      const errors = registrationErrors(accounts, form);
      if (Object.keys(errors).length > 0) return { status: 400, json: errors };
      const account = accounts.add({
        firstName: form.first_name!,
        lastName: form.last_name!,
        email: form.email!,
        username: form.username!,
        password: form.password!,
      });
      return { status: 201, json: { id: account.id, username: account.username } };
    },

    // the same answer for known and unknown addresses
    'POST /authentication/api/forgot-password/request/': () => ({ json: {} }),
  };
}
