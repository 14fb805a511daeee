/*
 * Picks five fields of an account and renames two for sending; whatever else the account holds
 * stays out.
 */
import type { Account } from '../accounts';
import type { SkyhubRoutes } from './routes';

export function userRecord({ id, username, email, firstName, lastName }: Account) {
  return { id, username, email, first_name: firstName, last_name: lastName };
}

export function userRoutes(): SkyhubRoutes {
  return { 'GET /skyhub/v1/my/user/': (account) => ({ json: userRecord(account) }) };
}
