/*
 * Runs the password reset screen against a fake `fetch` whose reply the test holds back. This lets
 * a test look at the screen while the request is pending, then release a status or a lost
 * connection and check what is shown.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';

import { renderInApp } from '../../ui/testing';
import { ForgotPasswordScreen } from './ForgotPasswordScreen';

/** Answers the reset request when the test says so. */
function holdRequest() {
  // Does nothing until `fetch` is called, since there is no promise to settle before that.
  let answer: (status: number | 'no answer') => void = () => {};
  const request = jest.spyOn(globalThis, 'fetch').mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        // A status resolves the promise even when it is 500, as with the real `fetch`; a lost
        // connection is what rejects it.
        answer = (status) =>
          status === 'no answer'
            ? reject(new TypeError('Network request failed'))
            : resolve(new Response('', { status }));
      }),
  );
  // Wrapped in a function so that `answer` is looked up when called; returning the variable itself
  // would hand out the empty starting function.
  return { request, answer: (status: number | 'no answer') => act(async () => answer(status)) };
}

afterEach(() => jest.restoreAllMocks());

async function send(email: string) {
  await fireEvent.changeText(screen.getByTestId('email-input'), email);
  await fireEvent.press(screen.getByTestId('send-reset-link-button'));
}

// A 404 has to lead to the same success page as a 200.
test.each([
  [200, 'sent'],
  [404, 'sent'],
  [500, 'failed'],
  ['no answer', 'failed'],
] as const)('after %s the request counts as %s', async (status, outcome) => {
  const { request, answer } = holdRequest();
  await renderInApp(<ForgotPasswordScreen onBack={() => {}} />);
  await send('  ada  ');
  await answer(status);

  expect(request.mock.calls.map(([, init]) => init?.body)).toEqual(['{"email":"ada"}']);
  expect(screen.queryByTestId('forgot-password-success') !== null).toBe(outcome === 'sent');
  expect(screen.queryByTestId('forgot-password-error') !== null).toBe(outcome === 'failed');
  if (outcome === 'failed') {
    await fireEvent.changeText(screen.getByTestId('email-input'), 'ada@example.com');
    expect(screen.queryByTestId('forgot-password-error')).toBeNull();
  }
});

test('stays until the request is answered', async () => {
  const { request, answer } = holdRequest();
  const onBack = jest.fn();
  await renderInApp(<ForgotPasswordScreen onBack={onBack} />);
  // Blank input trims to nothing, so no request may go out.
  await send('   ');
  expect(request).not.toHaveBeenCalled();

  await send('ada@example.com');
  // Pressed while the reply is held back, so it must have no effect; the same press works once the
  // 200 has arrived.
  await fireEvent.press(screen.getByTestId('back-to-login'));
  expect(onBack).not.toHaveBeenCalled();

  await answer(200);
  await fireEvent.press(screen.getByTestId('back-to-login'));
  expect(onBack).toHaveBeenCalled();
});
