import { AnalyticsEvent, trackEvent } from './analytics';

/** `setting` names the screen and what was changed on it, such as "appearance.theme". */
export function trackSetting(setting: string, value: string | boolean, details: { serial?: string } = {}): void {
  trackEvent(AnalyticsEvent.SettingChanged, { setting, value, ...details });
}
