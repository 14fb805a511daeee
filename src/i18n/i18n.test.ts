import type { AppStateStatus } from 'react-native';

type I18nModule = typeof import('./i18n');
type StorageModule = typeof import('../platform/storage');

let mockDeviceLocales: { languageCode: string | null }[] = [];
jest.mock('expo-localization', () => ({ getLocales: () => mockDeviceLocales }));

const KEY = 'user_language';

/** Starts the module as a launch of the app does, with what the device and the storage hold. */
async function launch(device: string | null, saved?: string) {
  jest.resetModules();
  mockDeviceLocales = device === null ? [] : [{ languageCode: device }];
  const { AppState } = require('react-native') as typeof import('react-native');
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { storage } = require('../platform/storage') as StorageModule;
  if (saved) await storage.setItemAsync(KEY, saved);
  const module = require('./i18n') as I18nModule;
  const languageAtFirst = module.i18n.language;
  await settle();

  const onAppState = listen.mock.calls[0]?.[1] as (state: AppStateStatus) => void;
  const comeToForeground = () => onAppState('active');
  return { ...module, storage, languageAtFirst, comeToForeground };
}

function settle() {
  return new Promise((resolve) => {
    setImmediate(resolve);
  });
}

test.each<[string, string | null, string | undefined, string, string]>([
  ['a device language that we have', 'de', undefined, 'de', 'de'],
  ['a device language that we lack', 'pt', undefined, 'en', 'en'],
  ['a device that names no language', null, undefined, 'en', 'en'],
  ['a saved choice, once it is read', 'de', 'fr', 'de', 'fr'],
  ['no saved value but one of our codes', 'de', 'fr-CA', 'de', 'de'],
])('starts with %s', async (_case, device, saved, atFirst, afterwards) => {
  const { i18n, languageAtFirst, storage } = await launch(device, saved);
  expect([languageAtFirst, i18n.language]).toEqual([atFirst, afterwards]);
  expect(await storage.getItemAsync(KEY)).toBe(saved ?? null);
});

test('follows the device on return to the foreground until the user picks a language', async () => {
  const { i18n, storage, setLanguage, comeToForeground } = await launch('de');

  mockDeviceLocales = [{ languageCode: 'it' }];
  expect(i18n.language).toBe('de');
  comeToForeground();
  await settle();
  expect(i18n.language).toBe('it');

  await setLanguage('ja');
  comeToForeground();
  await settle();
  expect(i18n.language).toBe('ja');

  await storage.deleteItemAsync(KEY); // as the sign-out does
  comeToForeground();
  await settle();
  expect(i18n.language).toBe('it');
});

test('keeps a language picked while the return to the foreground is being handled', async () => {
  const { i18n, storage, setLanguage, comeToForeground } = await launch('de');
  mockDeviceLocales = [{ languageCode: 'it' }];
  const read = jest.spyOn(storage, 'getItemAsync').mockImplementationOnce(async () => {
    await setLanguage('fr');
    return null;
  });

  comeToForeground();
  await settle();
  expect(read).toHaveBeenCalled();
  expect(i18n.language).toBe('fr');
});

test('keeps the language when the choice cannot be written or read', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { i18n, storage, setLanguage, comeToForeground } = await launch('de');

  jest.spyOn(storage, 'setItemAsync').mockRejectedValueOnce(new Error('disk full'));
  await expect(setLanguage('fr')).rejects.toThrow('disk full');

  mockDeviceLocales = [{ languageCode: 'it' }];
  jest.spyOn(storage, 'getItemAsync').mockRejectedValueOnce(new Error('unreadable'));
  comeToForeground();
  await settle();

  expect(i18n.language).toBe('de');
  expect(warn).toHaveBeenCalledWith('Failed to re-detect language: ', expect.any(Error));
});

test('runs no other table than that of the language in use', async () => {
  const others = ['./en', './es', './fr', './it', './ja', './zh'];
  for (const table of others) {
    jest.doMock(table, () => {
      throw new Error(`${table} ran`);
    });
  }
  const { i18n } = await launch('de');
  expect(i18n.t('time.justNow')).toBe('Gerade eben');
  others.forEach((table) => jest.dontMock(table));
});

test('shows English where a language lacks a text', async () => {
  const { i18n } = await launch('ja');
  expect(i18n.t('debugLog.title')).toBe('Debug');
  expect(i18n.t('time.minsAgo', { count: 5 })).toBe('5 分前');
});
