import { INTERNAL_EMAIL_SUFFIXES } from '../config';

/** Whether the address belongs to somebody who works for the maker. */
export function isInternalAccount(email: string): boolean {
  const address = email.toLowerCase();
  return INTERNAL_EMAIL_SUFFIXES.some((suffix) => address.endsWith(suffix.toLowerCase()));
}
