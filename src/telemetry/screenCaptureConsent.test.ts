/*
 * Checks how the choice about screen pictures is read, changed and kept. Each simulated start
 * loads the modules afresh, so the choice has to come back from storage rather than from memory,
 * and nothing is permitted until the store has been initialised.
 */
import { storage } from '../platform/storage';

type App = typeof import('./screenCaptureConsent') & typeof import('../platform/storage');

/** The app after a start. */
function start(): App {
  let app: App | undefined;
  // Both modules are loaded in one registry so that clearing the storage acts on the same instance
  // that the consent store uses.
  jest.isolateModules(() => {
    app = { ...jest.requireActual<App>('../platform/storage'), ...jest.requireActual<App>('./screenCaptureConsent') };
  });
  return app as App;
}

beforeEach(() => storage.deleteItemAsync('screenCaptureConsent'));

it.each([
  ['false', false],
  ['true', true],
  ['0', true],
  ['{', true],
  [null, true],
])('reads the stored choice %s as %s, and takes no picture before', async (stored, allowed) => {
  if (stored !== null) {
    await storage.setItemAsync('screenCaptureConsent', stored);
  }
  const { hasScreenCaptureConsent, screenCaptureConsentStore } = start();
  // The store already holds its initial true here, but it has not been read yet, so consent is
  // still denied.
  expect([hasScreenCaptureConsent(), screenCaptureConsentStore.getState().value]).toEqual([false, true]);
  await screenCaptureConsentStore.init();
  expect(hasScreenCaptureConsent()).toBe(allowed);
});

it('keeps a refusal that was quicker than the stored choice', async () => {
  await storage.setItemAsync('screenCaptureConsent', 'true');
  const { screenCaptureConsentStore, hasScreenCaptureConsent, setScreenCaptureConsent } = start();
  // Loading is deliberately not awaited, so the refusal is set while the read is under way.
  const loaded = screenCaptureConsentStore.init();
  await Promise.all([setScreenCaptureConsent(false), loaded]);
  expect(hasScreenCaptureConsent()).toBe(false);
});

it('keeps a refusal through a sign-out', async () => {
  const { clearAllStorage, setScreenCaptureConsent } = start();
  await setScreenCaptureConsent(false);
  await clearAllStorage();
  const { screenCaptureConsentStore, hasScreenCaptureConsent } = start();
  await screenCaptureConsentStore.init();
  expect(hasScreenCaptureConsent()).toBe(false);
});
