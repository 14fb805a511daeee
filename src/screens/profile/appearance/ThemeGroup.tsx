/*
 * Offers the system, light and dark themes as radio rows and marks the stored preference. A press
 * goes to the theme store, and the mark moves when the store's hook delivers the new value.
 */
import { useTranslation } from '../../../i18n/useTranslation';
import { trackSetting } from '../../../telemetry/trackSetting';
import { Icon } from '../../../ui/Icon';
import { SettingsCheckRow } from '../../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../../ui/settings/SettingsGroup';
import { setThemePreference, type ThemePreference, useThemePreference } from '../../../ui/theme/themeStore';

/**
 * Shown in this order. The row for 'dark' leaves out its separator because it is last, so a theme
 * added after it needs that condition changed.
 */
const THEMES = [
  { value: 'system', label: 'profile.appearanceSystem', icon: Icon.MobilePhone },
  { value: 'light', label: 'profile.appearanceLight', icon: Icon.Sun },
  { value: 'dark', label: 'profile.appearanceDark', icon: Icon.Moon },
] as const;

export function ThemeGroup() {
  const { t } = useTranslation();
  const preference = useThemePreference();

  function pick(value: ThemePreference) {
    // Only a real change is reported, while the store is set on each press.
    if (value !== preference) trackSetting('appearance.theme', value);
    void setThemePreference(value);
  }

  return (
    <SettingsGroup title={t('appearance.theme')}>
      {THEMES.map(({ value, label, icon }) => (
        <SettingsCheckRow
          key={value}
          control="radio"
          label={t(label)}
          icon={icon}
          checked={value === preference}
          onToggle={() => pick(value)}
          showSeparator={value !== 'dark'}
          testID={`appearance-theme-${value}`}
        />
      ))}
    </SettingsGroup>
  );
}
