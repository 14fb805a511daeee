/*
 * Checks a registration form locally, sends it, and turns a refusal into error codes by field.
 * validateRegistration and parseRegisterErrors both give FieldErrors, so local and remote verdicts
 * can be handled alike. register does not run the local check itself; its failures pass through
 * toRegisterError, which reads the body of a 400. A password reset uses the same post but hands on
 * the HTTP error unchanged.
 */
import { API_REQUEST_TIMEOUT_MS, AUTH_BASE } from '../config';
import { HttpError, isServiceFault, sendHttp } from '../lib/http';

export interface RegistrationForm {
  firstName: string;
  lastName: string;
  email: string;
  username: string;
  password: string;
}

export type RegistrationField = keyof RegistrationForm;

export type FieldErrorCode =
  | 'required'
  | 'emailInvalid'
  | 'emailTaken'
  | 'usernameLength'
  | 'usernameChars'
  | 'usernameUnderscore'
  | 'usernameTaken'
  | 'passwordShort'
  | 'invalid';

/** The service can want longer passwords than the form does. */
export type FieldError = FieldErrorCode | { code: 'passwordShort'; min: number };

export type FieldErrors = Partial<Record<RegistrationField, FieldError>>;

type RegisterErrorCode = 'invalid' | 'server_error' | 'network_error';

export const USERNAME_MIN = 3;
export const USERNAME_MAX = 15;
export const PASSWORD_MIN = 6;
const EMAIL_MAX = 75;

/**
 * From the service's names to the form's. A Map has no inherited keys, so a member called
 * constructor finds nothing.
 */
const SERVER_FIELDS = new Map<string, RegistrationField>([
  ['first_name', 'firstName'],
  ['last_name', 'lastName'],
  ['email', 'email'],
  ['username', 'username'],
  ['password', 'password'],
]);

export class RegisterError extends Error {
  override name = 'RegisterError';

  constructor(
    readonly code: RegisterErrorCode,
    /** Empty unless the code is "invalid". */
    readonly fieldErrors: FieldErrors = {},
  ) {
    super(code);
  }
}

export async function register({ firstName, lastName, email, username, password }: RegistrationForm): Promise<void> {
  try {
    await post('/authentication/api/register/', {
      first_name: firstName,
      last_name: lastName,
      email,
      username,
      password,
    });
  } catch (error) {
    throw toRegisterError(error);
  }
}

/**
 * Done once the service has taken the request; whether an account with the address exists cannot be told from it.
 * Fails when no answer came, and when the service itself failed: no e-mail is on its way then.
 */
export async function requestPasswordReset(email: string): Promise<void> {
  try {
    await post('/authentication/api/forgot-password/request/', { email });
  } catch (error) {
    // A refusal such as 404 ends here quietly; a missing status or a service fault goes on to the
    // caller.
    if (!(error instanceof HttpError) || error.status === undefined || isServiceFault(error)) {
      throw error;
    }
  }
}

export function validateRegistration(form: RegistrationForm): FieldErrors {
  const { firstName, lastName, email, username, password } = form;
  // As a full Record, this does not compile when a field is added to the form and not judged here.
  const errors: Record<RegistrationField, FieldErrorCode | null> = {
    firstName: firstName ? null : 'required',
    lastName: lastName ? null : 'required',
    email: judgeEmail(email),
    username: judgeUsername(username),
    password: judgePassword(password),
  };
  // Fields without an error are dropped, so an empty object means that the form passed.
  return Object.fromEntries(Object.entries(errors).filter(([, code]) => code !== null));
}

/** Reads the body of a 400 reply. */
export function parseRegisterErrors(body: unknown): FieldErrors {
  const errors: FieldErrors = {};
  if (typeof body !== 'object' || body === null) {
    return errors;
  }
  // Members are read in the body's order, and a later verdict on the same field replaces an
  // earlier one.
  for (const [member, value] of Object.entries(body)) {
    const message = messageOf(value);
    const field = SERVER_FIELDS.get(member);
    if (field) {
      errors[field] = judgeMessage(field, message);
    } else if (member === 'non_field_errors' && message.includes('email')) {
      errors.email = 'emailTaken';
    }
  }
  return errors;
}

function post(path: string, data: object) {
  return sendHttp({
    url: AUTH_BASE + path,
    method: 'POST',
    data,
    headers: { Accept: 'application/json' },
    timeoutMs: API_REQUEST_TIMEOUT_MS,
  });
}

function toRegisterError(error: unknown): RegisterError {
  // Whatever carries no HTTP status counts as a network failure, even an error that is no
  // HttpError.
  if (!(error instanceof HttpError) || error.status === undefined) {
    return new RegisterError('network_error');
  }
  const fieldErrors = error.status === 400 ? parseRegisterErrors(error.data) : {};
  // A 400 that names no known field leaves the form nothing to show, so it becomes server_error.
  return Object.keys(fieldErrors).length > 0
    ? new RegisterError('invalid', fieldErrors)
    : new RegisterError('server_error');
}

function judgeEmail(email: string): FieldErrorCode | null {
  if (!email) {
    return 'required';
  }
  // Wants one @ and, after it, a dot with text on both sides, without blanks: ada@example fails
  // for want of the dot.
  return email.length > EMAIL_MAX || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) ? 'emailInvalid' : null;
}

function judgeUsername(username: string): FieldErrorCode | null {
  if (!username) {
    return 'required';
  }
  if (username.length < USERNAME_MIN || username.length > USERNAME_MAX) {
    return 'usernameLength';
  }
  if (!/^[A-Za-z0-9_]+$/.test(username)) {
    return 'usernameChars';
  }
  // The pattern above lets _ada through, so the leading underscore needs its own check.
  return username.startsWith('_') ? 'usernameUnderscore' : null;
}

function judgePassword(password: string): FieldErrorCode | null {
  if (!password) {
    return 'required';
  }
  return password.length < PASSWORD_MIN ? 'passwordShort' : null;
}

function messageOf(value: unknown): string {
  // An empty list gives undefined and so an empty message, which still marks a known field as
  // wrong.
  const message: unknown = Array.isArray(value) ? value[0] : value;
  return typeof message === 'string' ? message.toLowerCase() : '';
}

/**
 * Expects the lower-case text of messageOf. The first phrase found decides, so "already exists"
 * goes before "required".
 */
function judgeMessage(field: RegistrationField, message: string): FieldError {
  if (message.includes('already exists')) {
    return field === 'email' ? 'emailTaken' : field === 'username' ? 'usernameTaken' : 'invalid';
  }
  if (message.includes('required')) {
    return 'required';
  }
  if (field === 'email') {
    return 'emailInvalid';
  }
  // "at least 10 characters" gives 10, which is above 6 and is passed on. A 6 would repeat what
  // the form demands, and no match gives NaN, for which the comparison is false: both end as
  // invalid.
  const min = field === 'password' ? Number(/at least (\d+) characters/.exec(message)?.[1]) : NaN;
  return min > PASSWORD_MIN ? { code: 'passwordShort', min } : 'invalid';
}
