import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { logout } from '../session/session';
import { PASSWORD, startTestService, type TestService, USER_PATH } from '../session/testService';
import { App } from './App';
import { markAppGuideSeen } from './boot/seenFlags';
import { navigationRef } from './navigation/navigationRef';

jest.mock('../config', () => require('../session/testService').testConfig());

const mockListeners = new Set<(event: { url: string }) => void>();
jest.mock('expo-linking', () => ({
  createURL: (path: string) => `velmarin-mobile://${path}`,
  getInitialURL: async () => 'velmarin-mobile://profile',
  addEventListener: (_type: string, listener: (event: { url: string }) => void) => {
    mockListeners.add(listener);
    return { remove: () => mockListeners.delete(listener) };
  },
}));

const PRINTERS_PATH = '/skyhub/v1/my/printers/?detailed=True';
const USER = { id: 1, username: 'ada', email: 'ada@example.com', first_name: 'Ada', last_name: 'Lovelace' };

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const open = (url: string) => act(async () => mockListeners.forEach((listener) => listener({ url })));

it('opens the link that launched it after the sign-in, and later ones at once, each screen once', async () => {
  const user = { status: 200, body: USER };
  // the page with his name asks once more
  service.fail(USER_PATH, user, user);
  service.fail(PRINTERS_PATH, new Promise(() => {}));
  jest.spyOn(console, 'warn').mockImplementation();
  await markAppGuideSeen();
  await render(<App />);
  await fireEvent.press(await screen.findByTestId('welcome-skip-chip'));
  await fireEvent.changeText(await screen.findByTestId('username-input'), 'ada');
  await fireEvent.changeText(screen.getByTestId('password-input'), PASSWORD);
  await fireEvent.press(screen.getByTestId('sign-in-button'));
  const name = await screen.findByTestId('profile-name-tap', {}, { timeout: 20_000 });
  expect(name).toHaveTextContent('Ada Lovelace');

  await open('velmarin-mobile://home');
  expect(navigationRef.getRootState()?.routes.map(({ name }) => name)).toEqual(['Home']);
  await act(() => logout());
  expect(screen.getByTestId('sign-in-button')).toBeOnTheScreen();
});
