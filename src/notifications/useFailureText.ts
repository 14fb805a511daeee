import { useTranslation } from '../i18n/useTranslation';
import { classifyRestFailure } from '../session/restFailure';

/** Names what stood in the way, as far as it is known. */
export function useFailureText(): (error: unknown) => string {
  const { t } = useTranslation();
  return (error) => {
    const cause = classifyRestFailure(error);
    if (cause === 'network') return t('toasts.noInternet');
    return cause === 'server' ? t('login.serverError') : t('notifications.groupInviteError');
  };
}
