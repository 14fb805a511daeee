import { randomBytes } from 'node:crypto';

export type Account = {
  id: number;
  username: string;
  password: string;
  email: string;
  firstName: string;
  lastName: string;
  /** Serials of the printers that the account sees, in the order of its list. */
  printers: string[];
};

type TokenKind = 'access' | 'refresh';
type Token = { kind: TokenKind; username: string; expiresAt: number };

export type Accounts = ReturnType<typeof createAccounts>;

const HOUR_S = 3600;
const DAY_S = 24 * HOUR_S;

const base64Url = (text: string) => Buffer.from(text).toString('base64url');

/** The people of the cloud and the tokens that they hold. A token counts because it was given out here. */
export function createAccounts(people: Account[], now: () => number = Date.now) {
  const accounts = new Map(people.map((account) => [account.username, { ...account }]));
  const tokens = new Map<string, Token>();
  const settings = { accessLifetimeS: HOUR_S, refreshLifetimeS: 90 * DAY_S, rotateRefreshTokens: true };

  function issue(kind: TokenKind, account: Account): string {
    const issuedAt = Math.floor(now() / 1000);
    const exp = issuedAt + (kind === 'access' ? settings.accessLifetimeS : settings.refreshLifetimeS);
    const claims = { token_type: kind, user_id: account.id, username: account.username, iat: issuedAt, exp };
    const header = base64Url(JSON.stringify({ alg: 'HS256', typ: 'JWT' }));
    const token = `${header}.${base64Url(JSON.stringify(claims))}.${randomBytes(32).toString('base64url')}`;
    tokens.set(token, { kind, username: account.username, expiresAt: exp * 1000 });
    return token;
  }

  function holder(kind: TokenKind, text: string | undefined): Account | null {
    const token = tokens.get(text ?? '');
    if (!token || token.kind !== kind || token.expiresAt <= now()) return null;
    return accounts.get(token.username) ?? null;
  }

  return {
    settings,
    find: (username: string) => accounts.get(username) ?? null,
    findByEmail: (email: string) => [...accounts.values()].find((account) => account.email === email) ?? null,
    all: () => [...accounts.values()],

    add(person: Omit<Account, 'id' | 'printers'>): Account {
      const account = { ...person, id: 1 + Math.max(0, ...[...accounts.values()].map(({ id }) => id)), printers: [] };
      accounts.set(account.username, account);
      return account;
    },

    holderOfAccess: (token: string | undefined) => holder('access', token),

    signIn(username: string, password: string) {
      const account = accounts.get(username);
      if (!account || account.password !== password) return null;
      return { access: issue('access', account), refresh: issue('refresh', account) };
    },

    refresh(token: string): { access: string; refresh?: string } | null {
      const account = holder('refresh', token);
      if (!account) return null;
      if (!settings.rotateRefreshTokens) return { access: issue('access', account) };
      tokens.delete(token);
      return { access: issue('access', account), refresh: issue('refresh', account) };
    },

    /** From now on the tokens of this kind, or all tokens, are answered with 401. */
    revokeTokens(kind?: TokenKind) {
      for (const [text, token] of tokens) if (!kind || token.kind === kind) tokens.delete(text);
    },
  };
}
