import { StyleSheet } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { DialogButton } from '../../ui/popup/DialogButton';
import { NoticeLayout } from './NoticeLayout';
import { TextLink } from './TextLink';

interface SessionUnavailableScreenProps {
  /** The device does not give the stored session, or the service does not give its user. */
  cause: 'storage' | 'service';
  onRetry: () => void;
  onLogout: () => void;
  retrying: boolean;
  loggingOut: boolean;
}

/** There is a session, but it cannot be opened now. Logging out is the way to log in anew. */
export function SessionUnavailableScreen({
  cause,
  onRetry,
  onLogout,
  retrying,
  loggingOut,
}: SessionUnavailableScreenProps) {
  const { t } = useTranslation();
  const isStorage = cause === 'storage';
  const isBusy = retrying || loggingOut;
  return (
    <NoticeLayout
      heading={t(isStorage ? 'sessionUnavailable.storageTitle' : 'sessionUnavailable.title')}
      headingTestID="session-unavailable-title"
      message={t(isStorage ? 'sessionUnavailable.storageMessage' : 'sessionUnavailable.message')}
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
            label={t(isStorage ? 'sessionUnavailable.logInAnew' : 'sessionUnavailable.logOut')}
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
