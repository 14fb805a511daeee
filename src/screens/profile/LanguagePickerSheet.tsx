import type { Ref } from 'react';

import { setLanguage } from '../../i18n/i18n';
import { getLanguageNativeName, isLanguageCode, LANGUAGE_CODES, type LanguageCode } from '../../i18n/languages';
import { useTranslation } from '../../i18n/useTranslation';
import { trackSetting } from '../../telemetry/trackSetting';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { PopupSelect } from '../../ui/popup/PopupSelect';
import { useToast } from '../../ui/toast/toast';

const OPTIONS = LANGUAGE_CODES.map((code) => ({
  value: code,
  label: getLanguageNativeName(code),
  testID: `language-row-${code}`,
}));

/** The languages of the app, each by its own name. */
export function LanguagePickerSheet({ sheetRef }: { sheetRef: Ref<PopupHandle> }) {
  const { t, i18n } = useTranslation();
  const { showToast } = useToast();

  async function pick(code: LanguageCode) {
    if (code !== i18n.language) {
      trackSetting('profile.language', code);
    }
    try {
      await setLanguage(code);
    } catch (error) {
      const report = { area: 'app', op: 'store-language', cause: 'failed', error };
      showToast({ variant: 'error', message: t('profile.languageNotStored'), report });
    }
  }

  return (
    <PopupSelect
      modalRef={sheetRef}
      title={t('profile.language')}
      value={isLanguageCode(i18n.language) ? i18n.language : 'en'}
      options={OPTIONS}
      onSelect={(code) => void pick(code)}
    />
  );
}
