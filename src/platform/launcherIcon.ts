import type { SetLauncherIcon } from './launcherIconTypes';

export const setLauncherIcon: SetLauncherIcon = async (icon) => {
  // loaded on first use: without its native part the library fails at once
  const { setAppIcon } = await import('@howincodes/expo-dynamic-app-icon');
  if ((await setAppIcon(icon)) === false) throw new Error('The system refused the icon');
};
