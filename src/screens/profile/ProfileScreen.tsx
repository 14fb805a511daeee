import { useTranslation } from 'react-i18next';

import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { CacheSettingsSection } from './CacheSettingsSection';
import { LogOutRow } from './LogOutRow';
import { MAKER_PAGES } from './makerPages';
import { PreferencesGroup } from './PreferencesGroup';
import { ProfileName } from './ProfileName';
import { Shortcuts } from './Shortcuts';
import { SupportGroup } from './SupportGroup';
import { useOpenPage } from './useOpenPage';
import { VersionFooter } from './VersionFooter';

/** The user's own page: who he is, how the app looks and speaks, help, and the way out. */
export function ProfileScreen() {
  const { t } = useTranslation();
  const openPage = useOpenPage();
  const { support: supportPage } = MAKER_PAGES;
  return (
    <PageFrame title={t('profile.accountTitle')} testID="profile-screen">
      <PageContent>
        <ProfileName />
        <Shortcuts />
        <PreferencesGroup />
        <SupportGroup />
        <CacheSettingsSection />
        <SettingsGroup title={t('profile.accountManagement')} variant="danger">
          <LogOutRow showSeparator={supportPage !== null} />
          {supportPage && (
            <SettingsRow
              label={t('profile.deleteAccount')}
              dangerous
              showSeparator={false}
              onPress={() => openPage(supportPage, t('profile.deleteAccount'))}
              testID="profile-delete-account-row"
            />
          )}
        </SettingsGroup>
        <VersionFooter />
      </PageContent>
    </PageFrame>
  );
}
