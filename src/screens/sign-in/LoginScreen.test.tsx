import { act, fireEvent, screen } from '@testing-library/react-native';

import { HttpError } from '../../lib/http';
import { UnexpectedReplyError } from '../../session/readRest';
import { renderInApp } from '../../ui/testing';
import { LoginScreen, type LoginScreenProps } from './LoginScreen';

/** A sign-in that stays pending until the test ends it. */
function pendingLogin() {
  // Gains one entry for each call of `onLogin`, holding the two functions that settle its promise.
  const ends: { succeed: () => void; fail: (reason: Error) => void }[] = [];
  const onLogin = jest.fn<Promise<void>, [string, string]>(
    () =>
      new Promise((succeed, fail) => {
        ends.push({ succeed, fail });
      }),
  );
  // Picks the latest call. It must not be used before `onLogin` has run, because the list is still
  // empty then and the `!` merely quiets the type checker.
  return { onLogin, end: () => ends[ends.length - 1]! };
}

/**
 * The given props are spread last, so a test replaces just the callbacks it watches and the others
 * do nothing.
 */
async function show(props: Partial<LoginScreenProps> = {}) {
  await renderInApp(
    <LoginScreen
      onLogin={async () => {}}
      onForgotPassword={() => {}}
      onRegister={() => {}}
      onBack={() => {}}
      {...props}
    />,
  );
}

async function fillIn(identifier: string, password: string) {
  await fireEvent.changeText(screen.getByTestId('username-input'), identifier);
  await fireEvent.changeText(screen.getByTestId('password-input'), password);
}

// '  ada  ' goes out as 'ada', but three spaces count as a password and go out unchanged. The
// keyboard submit starts the sign-in; the three presses after it must have no effect while it is
// pending.
test('signs in with the trimmed identifier and the password as typed, once', async () => {
  const { onLogin, end } = pendingLogin();
  const onBack = jest.fn();
  const onRegister = jest.fn();
  await show({ onLogin, onBack, onRegister });

  await fillIn('  ada  ', '   ');
  await fireEvent(screen.getByTestId('password-input'), 'submitEditing');
  await fireEvent.press(screen.getByTestId('sign-in-button'));
  await fireEvent.press(screen.getByTestId('login-back-button'));
  await fireEvent.press(screen.getByTestId('dont-have-account-link'));

  expect(onLogin.mock.calls).toEqual([['ada', '   ']]);
  expect(onBack).not.toHaveBeenCalled();
  expect(onRegister).not.toHaveBeenCalled();
  // Settles the promise inside `act`, so the state updates that follow are flushed before the test
  // ends.
  await act(async () => end().succeed());
});

// The first row trims to an empty identifier, the second has no password. Both the button and the
// keyboard's submit are tried, since either can start a sign-in.
test.each([
  ['   ', 'secret'],
  ['ada', ''],
])('does not sign in with %j and %j', async (identifier, password) => {
  const onLogin = jest.fn();
  await show({ onLogin });
  await fillIn(identifier, password);
  await fireEvent.press(screen.getByTestId('sign-in-button'));
  await fireEvent(screen.getByTestId('password-input'), 'submitEditing');
  expect(onLogin).not.toHaveBeenCalled();
});

/**
 * The reply's type is taken from the constructor, so these rows keep matching `HttpError` when its
 * second parameter changes.
 */
const userUnavailable = (reply: ConstructorParameters<typeof HttpError>[1]) => new HttpError({ url: '/user/' }, reply);

// The same texts come from typed errors and from plain ones known by their message. The last row
// shows the fallback: an unrecognised message reads as refused credentials.
test.each([
  [userUnavailable({ code: 'network' }), "Can't reach Velmarin. Check your connection and try again."],
  [userUnavailable({ status: 503 }), 'Something went wrong on our end. Please try again later.'],
  [userUnavailable({ status: 429 }), 'Something went wrong on our end. Please try again later.'],
  [new UnexpectedReplyError(), 'Something went wrong on our end. Please try again later.'],
  [new Error('network_error'), "Can't reach Velmarin. Check your connection and try again."],
  [new Error('server_error'), 'Something went wrong on our end. Please try again later.'],
  [new Error('invalid_credentials'), 'Login failed. Check your credentials.'],
  [new Error('Cannot read the user'), 'Login failed. Check your credentials.'],
])('after %p says so until a field is edited', async (failure, message) => {
  const { onLogin, end } = pendingLogin();
  await show({ onLogin });
  await fillIn('ada', 'secret');
  await fireEvent.press(screen.getByTestId('sign-in-button'));
  await act(async () => end().fail(failure));

  expect(screen.getByTestId('login-error')).toHaveTextContent(message);
  // The failure message and the link share one place, so the link has to be gone while the message
  // shows.
  expect(screen.queryByTestId('forgot-password-link')).toBeNull();
  expect(screen.getByTestId('username-input')).toHaveProp('value', 'ada');

  // Changing one field is enough to clear the failure and bring the link back.
  await fireEvent.changeText(screen.getByTestId('password-input'), 'secret2');
  expect(screen.queryByTestId('login-error')).toBeNull();
  expect(screen.getByTestId('forgot-password-link')).toBeOnTheScreen();
});

// `secureTextEntry` has to flip at each press, and the button's label has to name what the next
// press will do.
test('hides the password until the user reveals it', async () => {
  await show();
  expect(screen.getByTestId('password-input')).toHaveProp('secureTextEntry', true);
  await fireEvent.press(screen.getByLabelText('Show password'));
  expect(screen.getByTestId('password-input')).toHaveProp('secureTextEntry', false);
  await fireEvent.press(screen.getByLabelText('Hide password'));
  expect(screen.getByTestId('password-input')).toHaveProp('secureTextEntry', true);
});
