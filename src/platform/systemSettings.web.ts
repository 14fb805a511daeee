import type { OpenSystemSettings } from './systemSettingsTypes';

/** A browser lets no page open its settings. */
export const openSystemSettings: OpenSystemSettings = null;
