import { useFocusEffect } from '@react-navigation/native';
import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useState } from 'react';

import { formatInt } from '../../i18n/format';
import { useTranslation } from '../../i18n/useTranslation';
import { clearAllMediaDownloadProgress } from '../../lib/downloadProgress';
import { clearAssetCache, getUsageBytes } from '../../media/assetCache';
import { type PendingConfirmation, PendingConfirmTray } from '../../ui/popup/PendingConfirmTray';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { useToast } from '../../ui/toast/toast';

const BYTES_PER_MEGABYTE = 1_048_576;

/** How much room the pictures and videos take, and the way to get it back. */
export function CacheSettingsSection() {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const queryClient = useQueryClient();
  const [usageBytes, setUsageBytes] = useState(0);
  const [question, setQuestion] = useState<PendingConfirmation | null>(null);
  const megabytes = Math.round(usageBytes / BYTES_PER_MEGABYTE);

  useFocusEffect(
    useCallback(() => {
      getUsageBytes().then(setUsageBytes, () => {}); // a size that cannot be read is not shown
    }, []),
  );

  async function clear() {
    try {
      await clearAssetCache();
      const left = await getUsageBytes();
      setUsageBytes(left);
      if (left > 0) throw new Error(`${left} bytes of the media cache could not be deleted`);
    } catch (error) {
      const report = { area: 'app', op: 'clear-cache', cause: 'failed', error };
      showToast({ variant: 'error', message: t('profile.clearCacheFailed'), report });
    }
    clearAllMediaDownloadProgress();
    // what is on a screen loads again
    void queryClient.resetQueries({ queryKey: ['nats', 'asset'] });
    void queryClient.resetQueries({ queryKey: ['cachedMedia'] });
  }

  const ask = () =>
    setQuestion({
      type: 'warning',
      operationName: t('confirmation.clearCache'),
      confirmationText: t('confirmation.clearCacheMessage'),
      run: clear,
    });

  return (
    <SettingsGroup title={t('profile.storage')}>
      <SettingsRow
        label={
          megabytes > 0
            ? t('profile.clearCache', { size: t('profile.megabytesValue', { value: formatInt(megabytes) }) })
            : t('profile.clearCacheEmpty')
        }
        muted={megabytes === 0}
        effect="acts"
        onPress={megabytes > 0 ? ask : undefined}
        showSeparator={false}
        testID="profile-clear-cache-button"
      />
      <PendingConfirmTray pending={question} onDone={() => setQuestion(null)} />
    </SettingsGroup>
  );
}
