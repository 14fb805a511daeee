import { clearAllStorage, storage } from '../platform/storage';

type Consent = typeof import('./screenCaptureConsent');

/** The app after a start. */
function start(): Consent {
  let consent: Consent | undefined;
  jest.isolateModules(() => {
    consent = jest.requireActual<Consent>('./screenCaptureConsent');
  });
  return consent as Consent;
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
  const { initScreenCaptureConsentStore, hasScreenCaptureConsent, screenCaptureConsentStore } = start();
  expect([hasScreenCaptureConsent(), screenCaptureConsentStore.getState().enabled]).toEqual([false, true]);
  await initScreenCaptureConsentStore();
  expect(hasScreenCaptureConsent()).toBe(allowed);
});

it('keeps a refusal that was quicker than the stored choice', async () => {
  await storage.setItemAsync('screenCaptureConsent', 'true');
  const { initScreenCaptureConsentStore, hasScreenCaptureConsent, setScreenCaptureConsent } = start();
  const loaded = initScreenCaptureConsentStore();
  await Promise.all([setScreenCaptureConsent(false), loaded]);
  expect(hasScreenCaptureConsent()).toBe(false);
});

it('keeps a refusal through a sign-out', async () => {
  await start().setScreenCaptureConsent(false);
  await clearAllStorage();
  const { initScreenCaptureConsentStore, hasScreenCaptureConsent } = start();
  await initScreenCaptureConsentStore();
  expect(hasScreenCaptureConsent()).toBe(false);
});
