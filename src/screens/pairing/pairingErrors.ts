import type { TFunction } from 'i18next';

import { HttpError, isServiceFault } from '../../lib/http';
import { OfflineError, UnansweredError } from '../../session/askAnew';
import { classifyRestFailure } from '../../session/restFailure';

/** Why a printer could not be added. The service uses the same words in its replies. */
const MESSAGE_KEYS = {
  CODE_EXPIRED: 'qrPairing.errors.codeExpired',
  CODE_DOES_NOT_EXIST: 'qrPairing.errors.codeDoesNotExist',
  INVITE_ONLY_GROUP: 'qrPairing.errors.inviteOnlyGroup',
  NOT_MEMBER: 'qrPairing.errors.notMember',
  MISSING_CODE: 'qrPairing.errors.missingCode',
  INVALID_QR: 'qrPairing.errors.invalidQr',
  /** The service calls the code used, and it may have been used by an earlier try. */
  CODE_USED: 'qrPairing.errors.codeUsed',
  OFFLINE: 'toasts.noInternet',
  NO_ANSWER: 'qrPairing.errors.noAnswer',
  GENERIC: 'qrPairing.errors.generic',
} as const;

export type PairingErrorCode = keyof typeof MESSAGE_KEYS;

const PAIRING_ERROR_CODES: ReadonlySet<string> = new Set(Object.keys(MESSAGE_KEYS));

const isPairingErrorCode = (code: unknown): code is PairingErrorCode =>
  typeof code === 'string' && PAIRING_ERROR_CODES.has(code);

export function getPairingErrorCode(error: unknown): PairingErrorCode {
  if (error instanceof OfflineError) return 'OFFLINE';
  if (error instanceof UnansweredError)
    return getPairingErrorCode(error.cause) === 'CODE_EXPIRED' ? 'CODE_USED' : 'NO_ANSWER';
  const body = error instanceof HttpError ? (error.data as { message?: unknown } | null | undefined) : undefined;
  if (isPairingErrorCode(body?.message)) return body.message;
  // A service that only wants to be asked later has not judged the code.
  return classifyRestFailure(error) === 'client' && !isServiceFault(error) ? 'CODE_DOES_NOT_EXIST' : 'GENERIC';
}

export function getPairingErrorMessage(t: TFunction, code: string): string {
  return t(MESSAGE_KEYS[isPairingErrorCode(code) ? code : 'GENERIC']);
}
