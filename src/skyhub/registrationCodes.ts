import { record, text } from '../lib/shapes';
import { readRest } from '../session/readRest';

const redeemed = record({ printer: text });

/** Puts the printer that shows this code on the user's account, and gives its serial. A code works once. */
export async function redeemRegistrationCode(code: string): Promise<string> {
  const { printer } = await readRest(
    {
      url: '/skyhub/v1/registration-code/',
      method: 'POST',
      data: { code_input: code, selected_prev_printer_owners: [] },
    },
    redeemed,
  );
  if (!printer) throw new Error('Pairing reply has no printer');
  return printer;
}
