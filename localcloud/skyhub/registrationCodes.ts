/*
 * Pairs a printer with an account by means of a code that works once. Open and used codes are kept
 * in memory for as long as this set of routes.
 */
import { PAIRABLE } from '../demoData';
import type { SkyhubData, SkyhubRoutes } from './routes';

/** Codes that are always turned down, with the reason that the service gives. */
const REFUSED: Record<string, string> = {
  OLD1: 'CODE_EXPIRED',
  CLUB: 'INVITE_ONLY_GROUP',
  TEAM: 'NOT_MEMBER',
  '': 'MISSING_CODE',
};

export function registrationCodesRoutes({ ownershipChanged }: Pick<SkyhubData, 'ownershipChanged'>): SkyhubRoutes {
  const codes = new Map<string, string>(Object.entries(PAIRABLE));
  const used = new Set<string>();
  return {
    'POST /skyhub/v1/registration-code/': (account, { body }) => {
      const { code_input: code = '' } = body as { code_input?: string };
      const printer = codes.get(code);
      if (!printer) {
        // A fixed refusal comes first; after that, a code used earlier is reported as expired and
        // an unknown one as nonexistent.
        const message = REFUSED[code] ?? (used.has(code) ? 'CODE_EXPIRED' : 'CODE_DOES_NOT_EXIST');
        return { status: 400, json: { message } };
      }
      codes.delete(code);
      used.add(code);
      account.printers.push(printer);
      // Called after the push, so that whoever reacts finds the printer already in the account.
      ownershipChanged();
      return { json: { printer } };
    },
  };
}
