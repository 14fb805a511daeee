/*
 * Maps each state of the build platform to its label and colour roles, and tells which states the
 * user can answer. The `satisfies` clause makes the compiler demand an entry for every state,
 * while the entries keep their literal keys and roles.
 */
import type { NormalizedBuildPlatform } from '../../../printer/model/normalizedStatus';

const DANGER = { dot: 'danger', header: 'danger', text: 'danger', demand: 'danger' } as const;
const PLAIN = { dot: 'textSecondary', header: 'textSecondary', text: 'text', demand: null } as const;

/** Text and colour roles of each state of the platform. */
export const BUILD_PLATFORM_LOOKS = {
  clean: { ...PLAIN, label: 'printerView.platformConfirmedClear', dot: 'positive' },
  dirty: { ...DANGER, label: 'printerView.platformPostPrint' },
  remove_parts: { ...DANGER, label: 'printerView.platformRemoveParts' },
  missing: { ...PLAIN, label: 'printerView.platformMissing', header: 'textMuted', text: 'textMuted' },
  needs_confirmation: { ...PLAIN, label: 'printerView.platformNeedsConfirmation', demand: 'warning' },
  unknown: { ...PLAIN, label: 'printerView.platformUnknown' },
} as const satisfies Record<NormalizedBuildPlatform, object>;

/** Whether the user can tell the printer something about the platform. */
export function canConfirmBuildPlatform(state: NormalizedBuildPlatform | null): boolean {
  // A clean platform passes too, so its state can still be changed by hand.
  return state !== null && state !== 'missing' && state !== 'unknown';
}
