import { secureStore } from './secureStore';
import { clearAllStorage, secureStorage, storage } from './storage';

afterEach(() => {
  jest.restoreAllMocks();
});

it('keeps only what belongs to the installation', async () => {
  await storage.setItemAsync('seen_welcome_version', '2');
  await storage.setItemAsync('seen_app_guide_version', '3');
  await storage.setItemAsync('queryCache', '{}');
  await clearAllStorage();
  await expect(storage.getItemAsync('queryCache')).resolves.toBeNull();
  await expect(storage.getItemAsync('seen_welcome_version')).resolves.toBe('2');
  await expect(storage.getItemAsync('seen_app_guide_version')).resolves.toBe('3');
});

it('says "unreadable" when secure storage does not answer, and loses nothing written meanwhile', async () => {
  const question = jest.spyOn(secureStore, 'isAvailableAsync').mockRejectedValue(new Error('busy'));
  const reads = [secureStorage.getItemAsync('token'), secureStorage.getItemAsync('token')];
  const results = await Promise.allSettled(reads);
  expect(results).toMatchObject([
    { reason: { name: 'SecureStorageUnreadableError' } },
    { reason: { name: 'SecureStorageUnreadableError' } },
  ]);
  expect(question).toHaveBeenCalledTimes(1);

  await secureStorage.setItemAsync('token', 'new');
  await expect(secureStorage.getItemAsync('token')).resolves.toBe('new');
  await expect(storage.getItemAsync('token')).resolves.toBeNull();

  question.mockRestore();
  await expect(secureStorage.getItemAsync('token')).resolves.toBe('new');
  await expect(secureStore.getItemAsync('token')).resolves.toBe('new');
});
