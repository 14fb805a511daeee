import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';

import { DialogButton } from '../../ui/popup/DialogButton';
import { NoticeLayout } from './NoticeLayout';
import { TextLink } from './TextLink';

export interface SessionUnavailableScreenProps {
  onRetry: () => void;
  onLogout: () => void;
  retrying: boolean;
  loggingOut: boolean;
}

/** The user is still signed in, but the service cannot be reached. */
export function SessionUnavailableScreen({ onRetry, onLogout, retrying, loggingOut }: SessionUnavailableScreenProps) {
  const { t } = useTranslation();
  const isBusy = retrying || loggingOut;
  return (
    <NoticeLayout
      heading={t('sessionUnavailable.title')}
      headingTestID="session-unavailable-title"
      message={t('sessionUnavailable.message')}
      footer={
        <>
          <DialogButton
            label={t('sessionUnavailable.retry')}
            disabled={isBusy}
            loading={retrying}
            onPress={onRetry}
            testID="session-unavailable-retry"
          />
          <TextLink
            bold
            label={t('sessionUnavailable.logOut')}
            disabled={isBusy}
            loading={loggingOut}
            onPress={onLogout}
            style={[styles.logOut, retrying && styles.waiting]}
            testID="session-unavailable-logout"
          />
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  logOut: { minHeight: 20, justifyContent: 'center' },
  waiting: { opacity: 0.5 },
});
