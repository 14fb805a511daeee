import { useTranslation } from '../i18n/useTranslation';
import { useAge } from '../platform/clock';
import type { PrinterModel } from './model/printerModel';
import { formatTimeAgo } from './printerTexts';

/** How old what is shown of a printer is; null while it can be taken as the present state. */
export function useStatusAge({ isOld, lastUpdatedAt }: PrinterModel): string | null {
  const { t } = useTranslation();
  const age = useAge(isOld ? lastUpdatedAt : null);
  return age === null ? null : formatTimeAgo(age, t);
}
