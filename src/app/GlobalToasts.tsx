import { useEffect, useRef, useState } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import { subscribeNetwork } from '../platform/network';
import { useToast } from '../ui/toast/toast';

/** Keeps one notice up while the phone has no network. An unknown connection is not a missing one. */
export function GlobalToasts() {
  const { t } = useTranslation();
  const { showToast, hideToast } = useToast();
  const [isOffline, setIsOffline] = useState(false);
  const shownId = useRef<string | null>(null);

  useEffect(() => subscribeNetwork(({ connected }) => setIsOffline(connected === false)), []);
  useEffect(() => {
    if (isOffline && shownId.current === null) {
      shownId.current = showToast({ variant: 'error', message: t('toasts.noInternet'), duration: 0 });
    } else if (!isOffline && shownId.current !== null) {
      hideToast(shownId.current);
      shownId.current = null;
    }
  }, [isOffline, showToast, hideToast, t]);
  return null;
}
