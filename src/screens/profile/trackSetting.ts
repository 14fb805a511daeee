import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';

/** `setting` names the screen and what was changed on it, such as "appearance.theme". */
export function trackSetting(setting: string, value: string | boolean): void {
  trackEvent(AnalyticsEvent.SettingChanged, { setting, value });
}
