import { useTranslation } from 'react-i18next';

import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { CacheSettingsSection } from './CacheSettingsSection';
import { LogOutRow } from './LogOutRow';
import { PreferencesGroup } from './PreferencesGroup';
import { ProfileName } from './ProfileName';
import { SupportGroup } from './SupportGroup';
import { VersionFooter } from './VersionFooter';

/** The user's own page: who he is, how the app looks and speaks, help, and the way out. */
export function ProfileScreen() {
  const { t } = useTranslation();
  return (
    <PageFrame title={t('profile.accountTitle')} testID="profile-screen">
      <PageContent>
        <ProfileName />
        <PreferencesGroup />
        <SupportGroup />
        <CacheSettingsSection />
        <SettingsGroup title={t('profile.accountManagement')} variant="danger">
          <LogOutRow showSeparator={false} />
        </SettingsGroup>
        <VersionFooter />
      </PageContent>
    </PageFrame>
  );
}
