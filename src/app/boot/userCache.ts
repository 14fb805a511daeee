import { deviceSession } from '../../platform/deviceSession';
import { storage } from '../../platform/storage';
import { type SkyhubUser, user } from '../../session/user';

const USER_CACHE_KEY = 'userCache';

export async function loadCachedUser(): Promise<SkyhubUser | null> {
  try {
    const stored: unknown = JSON.parse((await storage.getItemAsync(USER_CACHE_KEY)) ?? '{}');
    const { session } = stored as { session?: string };
    return session === deviceSession.id() ? (user(stored) ?? null) : null;
  } catch {
    return null; // an unreadable record is no record: the user is fetched
  }
}

export function saveCachedUser(user: SkyhubUser): void {
  const stored = { ...user, session: deviceSession.id() };
  storage.setItemAsync(USER_CACHE_KEY, JSON.stringify(stored)).catch(() => {}); // the next start then fetches the user
}
