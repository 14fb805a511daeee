import type { PrinterModel } from '../../../printer/model/printerModel';

/** The printer is about to tell the state of the part. */
export function isPartLoading({ isInitialLoading, isLoadingPhysicalStatus }: PrinterModel, isKnown: boolean): boolean {
  return isInitialLoading || (!isKnown && isLoadingPhysicalStatus);
}

/** The printer hears the app, and has no work that an answer could disturb. */
export function takesAnswers({ actions, readiness }: PrinterModel): boolean {
  return actions.canCommand && readiness !== null;
}
