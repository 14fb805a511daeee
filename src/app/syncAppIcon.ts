/*
 * Maps an accent to a launcher icon and asks the platform to switch to it; a failure ends in the
 * debug log.
 */
import { errorText } from '../lib/errorText';
import { setLauncherIcon } from '../platform/launcherIcon';
import type { LauncherIcon } from '../platform/launcherIconTypes';
import { pushDebugLog } from '../telemetry/appLog';
import type { AccentVariant } from '../ui/theme/colors';

/**
 * `null` stands for the default icon. The `Record` type demands an entry for each new accent.
 */
const LAUNCHER_ICONS: Record<AccentVariant, LauncherIcon | null> = {
  velmarin: null,
  'vanguard-violet': 'VanguardViolet',
  'vanguard-aqua': 'VanguardAqua',
  'vanguard-teal': 'VanguardTeal',
  'vanguard-graphite': 'VanguardGraphite',
};

/** Never fails: the next start asks again. */
export async function syncAppIcon(choice: AccentVariant): Promise<void> {
  const icon = LAUNCHER_ICONS[choice];
  try {
    // Where the platform has no setter, nothing happens.
    await setLauncherIcon?.(icon);
  } catch (error) {
    pushDebugLog('warn', 'APP-ICON', `Could not switch the launcher icon to ${icon ?? 'Default'}: ${errorText(error)}`);
  }
}
