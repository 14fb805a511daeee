import { storage } from '../../platform/storage';
import { type SkyhubUser, user } from '../../session/user';

const USER_CACHE_KEY = 'userCache';

export async function loadCachedUser(): Promise<SkyhubUser | null> {
  try {
    return user(JSON.parse((await storage.getItemAsync(USER_CACHE_KEY)) ?? 'null')) ?? null;
  } catch {
    return null; // an unreadable record is no record: the user is fetched
  }
}

export function saveCachedUser(user: SkyhubUser): void {
  storage.setItemAsync(USER_CACHE_KEY, JSON.stringify(user)).catch(() => {}); // the next start then fetches the user
}
