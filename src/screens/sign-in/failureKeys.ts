import { isServiceFault } from '../../lib/http';
import { UnexpectedReplyError } from '../../session/readRest';
import { type FieldError, type FieldErrorCode, PASSWORD_MIN, USERNAME_MAX, USERNAME_MIN } from '../../session/register';
import { classifyRestFailure } from '../../session/restFailure';

function messageOf(error: unknown): string | null {
  return error instanceof Error ? error.message : null;
}

/** Where only the user's record could not be had, the password was right: the text must not blame it. */
export function loginFailureKey(error: unknown) {
  const cause = classifyRestFailure(error);
  if (cause === 'network' || messageOf(error) === 'network_error') {
    return 'login.networkError';
  }
  if (isServiceFault(error) || error instanceof UnexpectedReplyError || messageOf(error) === 'server_error') {
    return 'login.serverError';
  }
  return 'login.failed';
}

/** For a registration that failed without a word about any field. */
export function registerFailureKey(error: unknown) {
  return messageOf(error) === 'network_error' ? 'login.networkError' : 'login.serverError';
}

const FIELD_ERROR_TEXTS = {
  required: { key: 'register.errorRequired' },
  emailInvalid: { key: 'register.errorEmailInvalid' },
  emailTaken: { key: 'register.errorEmailTaken' },
  usernameLength: { key: 'register.errorUsernameLength', values: { min: USERNAME_MIN, max: USERNAME_MAX } },
  usernameChars: { key: 'register.errorUsernameChars' },
  usernameUnderscore: { key: 'register.errorUsernameUnderscore' },
  usernameTaken: { key: 'register.errorUsernameTaken' },
  passwordShort: { key: 'register.errorPasswordShort', values: { min: PASSWORD_MIN } },
  invalid: { key: 'register.errorInvalid' },
} as const satisfies Record<FieldErrorCode, { key: string; values?: object }>;

/** The text's key, and what it names. */
export function fieldErrorText(error: FieldError) {
  if (typeof error === 'string') return { values: {}, ...FIELD_ERROR_TEXTS[error] };
  return { ...FIELD_ERROR_TEXTS[error.code], values: { min: error.min } };
}
