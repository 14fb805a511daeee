import type { PrinterModel } from '../../../printer/model/printerModel';

export type PartPlaceholder = 'loading' | 'offline';

/** What a card shows while the state of its part is not known. */
export function partPlaceholder(
  { status, isInitialLoading, isLoadingPhysicalStatus }: PrinterModel,
  part: object | string | null,
): PartPlaceholder | null {
  if (isInitialLoading) return 'loading';
  if (status.state === 'offline') return 'offline';
  return part === null && isLoadingPhysicalStatus ? 'loading' : null;
}

/** The printer hears the app, and has no work that an answer could disturb. */
export function takesAnswers({ source, isRealtimeConnected, readiness }: PrinterModel): boolean {
  return source === 'nats' && isRealtimeConnected && readiness !== null;
}
