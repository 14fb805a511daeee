import { act, renderHook } from '@testing-library/react-native';

import { i18n } from './i18n';
import { TextsProvider, useTranslation } from './useTranslation';

it('tells in the present language of the end of what began in another one', async () => {
  const { result } = await renderHook(useTranslation, { wrapper: TextsProvider });
  const { t } = result.current;
  const inEnglish = t('jobDetail.addedToQueue');
  await act(async () => i18n.changeLanguage('de'));
  expect(t('jobDetail.addedToQueue')).toBe(i18n.getFixedT('de')('jobDetail.addedToQueue'));
  expect(t('jobDetail.addedToQueue')).not.toBe(inEnglish);
});
