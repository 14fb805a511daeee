/*
 * Maps the printer model to the look of the build platform card and to what a press on it does. A
 * press opens a photo check if the printer can take photos, or else sends an answer at once; both
 * ways end in the same mutation. The open check remembers the serial it was opened for, so it
 * cannot carry over to another printer.
 */
import { useState } from 'react';

import { useTranslation } from '../../../i18n/useTranslation';
import { useConfirmBuildPlatform } from '../../../printer/commands/commandHooks';
import { useFailureToast } from '../../../printer/commands/useFailureToast';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { useThemeColors } from '../../../ui/theme/themeStore';
import { BuildPlatformCardView } from './BuildPlatformCardView';
import { BuildPlatformCheckPopup } from './BuildPlatformCheckPopup';
import { BUILD_PLATFORM_LOOKS, canConfirmBuildPlatform } from './buildPlatformLooks';
import { cardTextColor } from './demandColors';
import { isPartLoading, takesAnswers } from './partCard';

/** Shows whether the build platform is in its place and clean, and lets the user tell the printer that it is. */
export function BuildPlatformCard() {
  const { t } = useTranslation();
  const colors = useThemeColors();
  const { tellFailure } = useFailureToast();
  const confirm = useConfirmBuildPlatform();
  const model = usePrinterModel();
  const { serial, buildPlatform } = model;
  /** The user looks at a photo of this printer's platform. */
  const [check, setCheck] = useState<{ serial: string } | null>(null);

  const isLoading = isPartLoading(model, buildPlatform !== null);
  const canAnswer = !isLoading && canConfirmBuildPlatform(buildPlatform) && takesAnswers(model);
  const isChecking = canAnswer && check?.serial === serial;
  // Clears during render a check that lost its printer or may no longer be answered. If it were
  // only hidden, the popup would come back by itself once the conditions held again.
  if (check && !isChecking) setCheck(null);

  // Compares by identity: each press makes a new object, so an answer that settles late cannot
  // close a check opened after it.
  const endCheck = () => setCheck((current) => (current === check ? null : current));
  const send = (isClean: boolean, onSettled?: () => void) =>
    confirm.mutate(isClean, {
      onError: (error) => tellFailure((t) => t('printerView.confirmPlatformFailed'), error),
      onSettled,
    });
  // Without a photo the press flips the state: 'clean' sends false, every other value sends true.
  const press = () => (model.actions.canTakePhoto ? setCheck({ serial }) : send(buildPlatform !== 'clean'));

  if (isLoading) {
    return (
      <BuildPlatformCardView
        label={t('printerView.loading')}
        dotColor={colors.s8}
        headerColor={colors.textSecondary}
        textColor={colors.text}
        demand={null}
        pending={false}
      />
    );
  }
  if (!buildPlatform) return null;

  const look = BUILD_PLATFORM_LOOKS[buildPlatform];
  return (
    <>
      <BuildPlatformCardView
        label={t(look.label)}
        dotColor={colors[look.dot]}
        headerColor={cardTextColor(colors, look.header)}
        textColor={cardTextColor(colors, look.text)}
        demand={look.demand}
        onPress={canAnswer ? press : undefined}
        pending={confirm.isPending && !isChecking}
      />
      {isChecking ? (
        <BuildPlatformCheckPopup
          printerName={model.deviceInfo.displayName}
          pending={confirm.isPending ? (confirm.variables ? 'clean' : 'dirty') : null}
          onConfirm={(isClean) => send(isClean, endCheck)}
          onClose={endCheck}
        />
      ) : null}
    </>
  );
}
