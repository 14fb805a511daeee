/*
 * Joins the version from the Expo config with the native build number for display: 1.4.0 and 27
 * give 1.4.0-27, and without a build number the version stands alone.
 */
import * as Application from 'expo-application';
import Constants from 'expo-constants';

export function appVersion(): string {
  return Constants.expoConfig?.version ?? '';
}

export function nativeBuildNumber(): string | null {
  return Application.nativeBuildVersion || null;
}

export function displayVersion(): string {
  const version = appVersion();
  const build = nativeBuildNumber();
  return version && build ? `${version}-${build}` : version;
}
