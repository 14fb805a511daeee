import { useTranslation } from '../i18n/useTranslation';
import type { PrinterModel } from './model/printerModel';
import { formatTimeAgo } from './printerTexts';
import { useMinuteTick } from './useMinuteTick';

/** How old what is shown of a printer is; null while it can be taken as the present state. */
export function useStatusAge({ isOld, lastUpdatedAt }: PrinterModel): string | null {
  const { t } = useTranslation();
  const now = useMinuteTick();
  return isOld && lastUpdatedAt ? formatTimeAgo(lastUpdatedAt, now, t) : null;
}
