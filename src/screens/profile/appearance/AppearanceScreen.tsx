import { useTranslation } from '../../../i18n/useTranslation';
import { PageContent, PageFrame } from '../../../ui/page/PageFrame';
import { AccentGroup } from './AccentGroup';
import { AppIconGroup } from './AppIconGroup';
import { ThemeGroup } from './ThemeGroup';

/** How the app looks. It only keeps the choices; those that need a printer are put on elsewhere. */
export function AppearanceScreen() {
  const { t } = useTranslation();
  return (
    <PageFrame title={t('profile.appearance')} backTestID="appearance-back" testID="appearance-screen">
      <PageContent>
        <ThemeGroup />
        <AccentGroup />
        <AppIconGroup />
      </PageContent>
    </PageFrame>
  );
}
