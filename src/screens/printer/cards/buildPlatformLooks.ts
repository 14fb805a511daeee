import type { NormalizedBuildPlatform } from '../../../printer/model/normalizedStatus';

/** Text and colour roles of each state of the platform. */
export const BUILD_PLATFORM_LOOKS = {
  clean: { label: 'printerView.platformConfirmedClear', dot: 'positive', header: 'textSecondary', text: 'text' },
  dirty: { label: 'printerView.platformPostPrint', dot: 'danger', header: 'danger', text: 'danger' },
  remove_parts: { label: 'printerView.platformRemoveParts', dot: 'danger', header: 'danger', text: 'danger' },
  missing: { label: 'printerView.platformMissing', dot: 'textSecondary', header: 'textMuted', text: 'textMuted' },
  needs_confirmation: {
    label: 'printerView.platformNeedsConfirmation',
    dot: 'textSecondary',
    header: 'textSecondary',
    text: 'text',
  },
  unknown: { label: 'printerView.platformUnknown', dot: 'textSecondary', header: 'textSecondary', text: 'text' },
} as const satisfies Record<NormalizedBuildPlatform, object>;

/** Whether the user can tell the printer something about the platform. */
export function canConfirmBuildPlatform(state: NormalizedBuildPlatform | null): boolean {
  return state !== null && state !== 'missing' && state !== 'unknown';
}
