/*
 * Checks the form's judgements, the reading of a refusal and the two requests. The first two
 * tables call pure functions; the other tests send requests to a test service that runs from
 * beforeAll to afterAll. service.fail has to come before the call that is to meet its answer.
 */
import { parseRegisterErrors, register, requestPasswordReset, validateRegistration } from './register';
import { startTestService, type TestService } from './testService';

// Jest lifts this above the imports, so register.ts loads with the test service's configuration.
// The factory requires the module itself, as imported names are not ready by then.
jest.mock('../config', () => require('./testService').testConfig());

/**
 * Passes every check, so a case's change alone decides its result. The password has exactly the 6
 * characters of PASSWORD_MIN.
 */
const FORM = { firstName: 'Ada', lastName: 'L', email: 'ada@example.com', username: 'ada_1', password: 'secret' };
const REGISTER_PATH = '/authentication/api/register/';
const RESET_PATH = '/authentication/api/forgot-password/request/';

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});

afterAll(() => service.stop());

// The too long values sit just past the limits: 16 letters for 15, and 64 + 12 = 76 characters of
// e-mail for 75. Empty fields count as required, not as too short or malformed.
it.each([
  [{}, {}],
  [{ username: 'ab' }, { username: 'usernameLength' }],
  [{ username: 'a'.repeat(16) }, { username: 'usernameLength' }],
  [{ username: 'ad-a' }, { username: 'usernameChars' }],
  [{ username: '_ada' }, { username: 'usernameUnderscore' }],
  [{ email: 'ada@example' }, { email: 'emailInvalid' }],
  [{ email: 'a da@example.com' }, { email: 'emailInvalid' }],
  [{ email: `${'a'.repeat(64)}@example.com` }, { email: 'emailInvalid' }],
  [{ password: '12345' }, { password: 'passwordShort' }],
  [
    { firstName: '', lastName: '', email: '', username: '', password: '' },
    { firstName: 'required', lastName: 'required', email: 'required', username: 'required', password: 'required' },
  ],
])('judges the form with %j as %j', (change, errors) => {
  expect(validateRegistration({ ...FORM, ...change })).toEqual(errors);
});

// In the third case email comes after non_field_errors and overwrites emailTaken. The member
// constructor must not be taken for a field.
it.each([
  [{ username: ['A user with that name Already Exists.'] }, { username: 'usernameTaken' }],
  [{ non_field_errors: ['This email is in use'] }, { email: 'emailTaken' }],
  [{ non_field_errors: ['This email is in use'], email: 'Odd.' }, { email: 'emailInvalid' }],
  [{ password: ['Use at least 10 characters.'] }, { password: { code: 'passwordShort', min: 10 } }],
  // the form has counted these itself
  [{ password: 'Use at least 6 characters' }, { password: 'invalid' }],
  [{ password: 'Use at least 12 different letters' }, { password: 'invalid' }],
  [
    { password: ['Too common'], first_name: ['This is required.'] },
    { password: 'invalid', firstName: 'required' },
  ],
  [{ captcha: ['wrong'], constructor: 'x' }, {}],
  ['text', {}],
  [null, {}],
])('reads the refusal %j as %j', (body, errors) => {
  expect(parseRegisterErrors(body)).toEqual(errors);
});

// The code "invalid" needs both status 400 and a known field: captcha alone gives server_error.
// The 200 page counts as no answer.
it.each([
  [
    { status: 400, body: { email: ['already exists'] } },
    { code: 'invalid', fieldErrors: { email: 'emailTaken' } },
  ],
  [
    { status: 400, body: { captcha: ['wrong'] } },
    { code: 'server_error', fieldErrors: {} },
  ],
  [{ status: 409 }, { code: 'server_error', fieldErrors: {} }],
  ['drop', { code: 'network_error', fieldErrors: {} }],
  [
    { status: 200, body: '<!doctype html><title>Hotel</title>' },
    { code: 'network_error', fieldErrors: {} },
  ],
] as const)('turns the answer %j into %j', async (fault, error) => {
  service.fail(REGISTER_PATH, fault);
  await expect(register(FORM)).rejects.toMatchObject({ name: 'RegisterError', ...error });
});

it('takes a password reset for done unless the service failed or did not answer', async () => {
  const hotelPage = { status: 403, body: '<!doctype html><title>Hotel</title>' };
  const busyPage = { status: 429, body: '<html><title>429 Too Many Requests</title></html>' };
  // Six answers for the six calls below, in this order. 204 and 404 both resolve, so the caller
  // cannot tell whether the account exists.
  service.fail(RESET_PATH, { status: 204 }, { status: 404 }, { status: 500 }, busyPage, 'drop', hotelPage);
  await expect(requestPasswordReset(FORM.email)).resolves.toBeUndefined();
  await expect(requestPasswordReset(FORM.email)).resolves.toBeUndefined();
  await expect(requestPasswordReset(FORM.email)).rejects.toMatchObject({ status: 500 });
  await expect(requestPasswordReset(FORM.email)).rejects.toMatchObject({ status: 429 });
  await expect(requestPasswordReset(FORM.email)).rejects.toMatchObject({ code: 'network' });
  await expect(requestPasswordReset(FORM.email)).rejects.toMatchObject({ code: 'network' });
});
