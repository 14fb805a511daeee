/*
 * Drives the registration screen as a user would, through its fields, consent box, button and
 * return key, and looks at what reaches `onRegister` and what the screen says afterwards. Each
 * test renders the screen with its own `onRegister`, whose promise stands for the service: it
 * resolves, rejects with errors for fields, or rejects with a general failure. The helpers find
 * elements by test ID, and their results are awaited so that the screen has settled before the
 * next step.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { RegisterError, type RegistrationForm } from '../../session/register';
import { renderInApp } from '../../ui/testing';
import { RegisterScreen } from './RegisterScreen';

const ADA: RegistrationForm = {
  firstName: 'Ada',
  lastName: 'Lovelace',
  email: 'ada@example.com',
  username: 'ada_l',
  password: 'secret',
};

async function show(onRegister: (form: RegistrationForm) => Promise<void>) {
  await renderInApp(<RegisterScreen onRegister={onRegister} onBack={() => {}} />);
}

/**
 * Fields left out of `form` keep the text they have, so a later call can correct a single one.
 */
async function type(form: Partial<RegistrationForm>) {
  for (const [field, text] of Object.entries(form)) {
    await fireEvent.changeText(screen.getByTestId(`register-${field}-input`), text);
  }
}

const agree = () => fireEvent.press(screen.getByRole('checkbox'));
const submit = () => fireEvent.press(screen.getByTestId('create-account-button'));
/**
 * Undefined means that no message is rendered under the field.
 */
const errorAt = (field: string) =>
  screen.queryByTestId(`register-${field}-error`)?.props.children as string | undefined;

test('registers only with every field filled and the consent given', async () => {
  const onRegister = jest.fn(async () => {});
  await show(onRegister);

  // Two spaces are trimmed to nothing, so this form stays incomplete although the consent is
  // given.
  await type({ ...ADA, firstName: '  ' });
  await agree();
  await submit();
  await type({ firstName: ' Ada ' });
  // The second press takes the consent back. Now only the consent is missing, and the return key
  // must be held back by it just as the button is.
  await agree();
  await fireEvent(screen.getByTestId('register-password-input'), 'submitEditing');
  expect(onRegister).not.toHaveBeenCalled();

  await agree();
  await submit();
  expect(onRegister).toHaveBeenCalledWith(ADA);
});

test('names what is wrong under each field and sends nothing', async () => {
  const onRegister = jest.fn(async () => {});
  await show(onRegister);
  // 'al' has 2 characters where 3 are needed, and 'short' has 5 where 6 are needed. Both are
  // filled in, so it is the validation that stops them.
  await type({ ...ADA, username: 'al', password: 'short' });
  await agree();
  await submit();

  expect(onRegister).not.toHaveBeenCalled();
  expect(errorAt('username')).toBe('Username must be 3–15 characters.');
  expect(errorAt('password')).toBe('Password must be at least 6 characters.');

  await type({ username: 'ada' });
  expect([errorAt('username'), errorAt('password')]).toEqual([undefined, 'Password must be at least 6 characters.']);
});

test('shows what the service turned down, and can try again', async () => {
  const onRegister = jest.fn(async () => {});
  // ADA's password has exactly 6 characters and passes the check on the device. The service's own
  // minimum of 10 must then appear in the text.
  const password = { code: 'passwordShort', min: 10 } as const;
  onRegister.mockRejectedValueOnce(new RegisterError('invalid', { email: 'emailTaken', password }));
  await show(onRegister);
  await type(ADA);
  await agree();
  await submit();
  expect(errorAt('email')).toBe('An account with this email already exists.');
  expect(errorAt('password')).toBe('Password must be at least 10 characters.');

  await submit();
  expect(onRegister).toHaveBeenCalledTimes(2);
  expect(errorAt('email')).toBeUndefined();
});

test.each([
  ['no reply', new RegisterError('network_error'), "Can't reach Velmarin. Check your connection and try again."],
  ['a failing service', new RegisterError('server_error'), 'Something went wrong on our end. Please try again later.'],
  ['any other failure', new Error('anything'), 'Something went wrong on our end. Please try again later.'],
])('after %s shows one message until a field is edited', async (_case, reason, message) => {
  await show(async () => {
    throw reason;
  });
  await type(ADA);
  await agree();
  await submit();
  expect(screen.getByTestId('register-error')).toHaveTextContent(message);
  await type({ email: 'ada@example.org' });
  expect(screen.queryByTestId('register-error')).toBeNull();
});

test('shows the consent text with its policy words as a link', async () => {
  await show(async () => {});
  expect(screen.getByText('I have read and agree to the Privacy Policy.')).toBeOnTheScreen();
  expect(screen.getByTestId('register-privacy-link')).toHaveTextContent('Privacy Policy');
});
