/** Why somebody gave his score, in the order shown. Dashboards know the ids. */
export const NPS_REASONS = [
  { id: 'ease_of_use', label: 'nps.reasonEaseOfUse' },
  { id: 'design', label: 'nps.reasonDesign' },
  { id: 'notifications', label: 'nps.reasonNotifications' },
  { id: 'remote_control', label: 'nps.reasonRemoteControl' },
  { id: 'live_print_checks', label: 'nps.reasonLivePrintChecks' },
] as const;

export type NpsReason = (typeof NPS_REASONS)[number]['id'];

export interface NpsAnswer {
  score: number | null;
  /** In the order in which they were picked. */
  reasons: readonly NpsReason[];
  comment: string;
  consent: boolean;
}

export const NO_ANSWER: NpsAnswer = { score: null, reasons: [], comment: '', consent: false };
