import { useState } from 'react';

import { useTranslation } from '../../i18n/useTranslation';
import { useSignedIn } from '../../session/SignedIn';
import { ConfirmationTray } from '../../ui/popup/ConfirmationTray';
import { SettingsRow } from '../../ui/settings/SettingsRow';

export function LogOutRow({ showSeparator }: { showSeparator: boolean }) {
  const { t } = useTranslation();
  const { logOut } = useSignedIn();
  const [question, setQuestion] = useState<'closed' | 'open' | 'answered'>('closed');

  function confirm() {
    setQuestion('answered');
    void logOut();
  }

  return (
    <>
      <SettingsRow
        label={t('profile.logOut')}
        dangerous
        showSeparator={showSeparator}
        onPress={() => setQuestion('open')}
        testID="logout-button"
      />
      <ConfirmationTray
        visible={question !== 'closed'}
        type="warning"
        operationName={t('confirmation.logOut')}
        confirmationText={t('confirmation.logOutMessage')}
        onConfirm={confirm}
        // closed by the back button, the question would seem taken back
        onClose={() => setQuestion((current) => (current === 'answered' ? current : 'closed'))}
      />
    </>
  );
}
