/*
 * Joins the printer model and the mixer command to the tank's view. It decides whether the card is
 * loading, whether it can be pressed and what a press sends; the view decides how that looks.
 */
import { useConfirmTankMixer } from '../../../printer/commands/commandHooks';
import { useFailureToast } from '../../../printer/commands/useFailureToast';
import { usePrinterModel } from '../../../printer/model/PrinterModelProvider';
import { isPartLoading, takesAnswers } from './partCard';
import { TankCardView } from './TankCardView';
import { tankCardVariant } from '../../../printer/parts/tankCardVariant';

/** Shows the resin tank, and lets the user tell the printer whether the mixer is locked into it. */
export function TankCard() {
  const { tellFailure } = useFailureToast();
  const confirm = useConfirmTankMixer();
  const model = usePrinterModel();
  const { tank, supportsTankMixer } = model;

  if (isPartLoading(model, model.isTankKnown)) return <TankCardView variant="loading" pending={false} />;
  // Only a `latched` of false rules the answer out; an unknown latch still allows it.
  const canAnswer = supportsTankMixer && tank !== null && tank.latched !== false && takesAnswers(model);
  // A press sends the opposite of the present state: false when the mixer is present, true in
  // every other state.
  const press = () =>
    confirm.mutate(tank?.mixerState !== 'present', {
      onError: (error) => tellFailure((t) => t('printerView.confirmTankFailed'), error),
    });
  return (
    <TankCardView
      variant={tankCardVariant(model)}
      tankTypeName={tank?.tankTypeName}
      targetTempC={tank?.targetTempC}
      onPress={canAnswer ? press : undefined}
      pending={confirm.isPending}
    />
  );
}
