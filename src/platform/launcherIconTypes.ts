/** The launcher's icons beside the app's own one; `app.config.ts` gives each its picture. */
export type LauncherIcon = 'VanguardViolet' | 'VanguardAqua' | 'VanguardTeal' | 'VanguardGraphite';

/**
 * Asks for an icon, null for the app's own. The system changes it once the app is in the background; what was asked for
 * last counts. Null where there is no launcher.
 */
export type SetLauncherIcon = ((icon: LauncherIcon | null) => Promise<void>) | null;
