import { INSTALL_KEYS, storage } from '../../platform/storage';

/** Raising a version shows that flow once more to everybody. */
const WELCOME_VERSION = 1;
const APP_GUIDE_VERSION = 1;
/** Where earlier releases noted that the guide was seen. */
const LEGACY_APP_GUIDE_KEY = 'has_seen_app_guide';

/** A signed-in user of an earlier release has no welcome flag; `hasSession` lets him count as having seen it. */
export function hasSeenWelcome({ hasSession }: { hasSession: boolean }): Promise<boolean> {
  return hasSeen(INSTALL_KEYS.seenWelcomeVersion, WELCOME_VERSION, async () => hasSession);
}

export function markWelcomeSeen(): Promise<void> {
  return markSeen(INSTALL_KEYS.seenWelcomeVersion, WELCOME_VERSION);
}

let wasAppGuideSeen: boolean | null = null;

export async function hasSeenAppGuide(): Promise<boolean> {
  wasAppGuideSeen = await hasSeen(
    INSTALL_KEYS.seenAppGuideVersion,
    APP_GUIDE_VERSION,
    async () => (await storage.getItemAsync(LEGACY_APP_GUIDE_KEY)) === 'true',
  );
  return wasAppGuideSeen;
}

/** What was read last. Null only until the start of the app has read it. */
export const lastKnownAppGuideSeen = () => wasAppGuideSeen;

export function markAppGuideSeen(): Promise<void> {
  return markSeen(INSTALL_KEYS.seenAppGuideVersion, APP_GUIDE_VERSION);
}

async function hasSeen(key: string, version: number, wasSeenBefore: () => Promise<boolean>): Promise<boolean> {
  try {
    const stored = await storage.getItemAsync(key);
    if (stored !== null) return Number(stored) >= version;
    if (!(await wasSeenBefore())) return false;
    await markSeen(key, version);
    return true;
  } catch {
    return true; // a broken storage must not hold anybody in the welcome pages
  }
}

async function markSeen(key: string, version: number): Promise<void> {
  try {
    await storage.setItemAsync(key, String(version));
  } catch {
    // the flow shows once more at a later start
  }
}
