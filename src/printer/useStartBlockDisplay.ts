import { useCallback, useContext } from 'react';

import { useTranslation } from '../i18n/useTranslation';
import type { StartBlock } from './model/normalizedStatus';
import { RefusalAdviceContext } from './model/PrinterModelProvider';
import { startBlockDisplay, type StartBlockMessage } from './startBlockDisplay';

type ShownBlock = Pick<StartBlock, 'canStart' | 'reason'> & Partial<StartBlock>;

/**
 * Like `startBlockDisplay`, for a job of the current printer. Where not the job but the printer's state stands in the way,
 * it says what the printer would say to a start.
 */
export function useStartBlockDisplay(): (block: ShownBlock) => StartBlockMessage | null {
  const { t } = useTranslation();
  const adviceIn = useContext(RefusalAdviceContext);
  return useCallback(
    ({ canStart, reason, warning = null, materialMismatch = null }) => {
      const isPrinterAtFault = reason === 'printerNotReady' || (reason === null && canStart === false);
      const advice = isPrinterAtFault && adviceIn(t).toStart;
      if (advice) return { title: t('printerView.cannotStartTitle'), message: advice };
      return startBlockDisplay(reason, warning, materialMismatch, t);
    },
    [adviceIn, t],
  );
}
