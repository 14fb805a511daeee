import { storage } from '../../platform/storage';
import type { SkyhubUser } from '../../session/restClient';

const USER_CACHE_KEY = 'userCache';

export function isUser(value: unknown): value is SkyhubUser {
  if (typeof value !== 'object' || value === null) return false;
  const { id, username, first_name, last_name, email } = value as Record<string, unknown>;
  return typeof id === 'number' && [username, first_name, last_name, email].every((text) => typeof text === 'string');
}

export async function loadCachedUser(): Promise<SkyhubUser | null> {
  try {
    const cached: unknown = JSON.parse((await storage.getItemAsync(USER_CACHE_KEY)) ?? 'null');
    return isUser(cached) ? cached : null;
  } catch {
    return null; // an unreadable record is no record: the user is fetched
  }
}

export function saveCachedUser(user: SkyhubUser): void {
  storage.setItemAsync(USER_CACHE_KEY, JSON.stringify(user)).catch(() => {}); // the next start then fetches the user
}
