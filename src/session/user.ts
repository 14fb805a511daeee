import { needed, number, record, text, type ValueOf } from '../lib/shapes';
import { readRest } from './readRest';

/** Without his name the broker turns the user away. */
export const user = record({
  id: number,
  username: needed(text),
  email: text,
  first_name: text,
  last_name: text,
});

export type SkyhubUser = ValueOf<typeof user>;

export function fetchUser(): Promise<SkyhubUser> {
  return readRest({ url: '/skyhub/v1/my/user/' }, user);
}
