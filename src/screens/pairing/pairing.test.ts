/*
 * Table tests for the pairing inputs and errors: a failure becomes one of the app's error codes,
 * and a scanned or typed text becomes a code. They call the functions directly, with built errors
 * and no network.
 */
import { HttpError } from '../../lib/http';
import { codeFromTyped } from './CodeEntryTray';
import { getPairCodeFromQr } from './getPairCodeFromQr';
import { getPairingErrorCode } from './pairingErrors';

const request = { url: '/skyhub/v1/registration-code/' };
const refusal = (status: number, message?: string) => new HttpError(request, { status, data: { message } });

// A reason the app knows wins over the status, so a 500 with NOT_MEMBER stays NOT_MEMBER.
// Otherwise only a refusal that judges the code blames it.
test.each([
  ['the service names the reason', refusal(409, 'CODE_EXPIRED'), 'CODE_EXPIRED'],
  ['the reason counts more than the status', refusal(500, 'NOT_MEMBER'), 'NOT_MEMBER'],
  ['an unknown reason', refusal(400, 'SOMETHING_NEW'), 'CODE_DOES_NOT_EXIST'],
  ['no such code', refusal(404), 'CODE_DOES_NOT_EXIST'],
  ['a service that wants to be asked later', refusal(429, undefined), 'GENERIC'],
  ['a session that is over', refusal(401), 'GENERIC'],
  ['no network', new HttpError(request, { code: 'network' }), 'GENERIC'],
  ['a reply without a printer', new Error('Pairing reply has no printer'), 'GENERIC'],
])('%s', (_what, error, code) => {
  expect(getPairingErrorCode(error)).toBe(code);
});

test.each([
  ['https://example.com/setup?code=ab12x', 'ab12x'],
  ['https://example.com/setup?code=', ''],
  ['https://example.com/setup', null],
  ['AB12', null],
])('the QR code %j holds the pairing code %j', (scanned, code) => {
  expect(getPairCodeFromQr(scanned)).toBe(code);
});

// Typed text is put in capitals, stripped of other characters and cut to four: ab-12 cd gives
// AB12.
test.each([
  ['ab-12 cd', 'AB12'],
  ['é a', 'A'],
])('of the typed text %j the code takes %j', (typed, code) => {
  expect(codeFromTyped(typed)).toBe(code);
});
