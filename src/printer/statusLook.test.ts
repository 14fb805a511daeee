/*
 * Checks the colour that `statusLook` gives an online printer in the light theme. The rows show
 * that the label can outrank the state: 'not_ready' is positive under 'IDLE' but a warning under
 * 'NOT READY', and an open cover warns even when the state is 'finished'.
 */
import { i18n } from '../i18n/i18n';
import { getThemeColors } from '../ui/theme/colors';
import type { PrinterState, StatusLabel } from './model/normalizedStatus';
import { statusLook } from './statusLook';

const colors = getThemeColors('light', 'velmarin');

it.each<[StatusLabel, PrinterState, 'warningText' | 'positiveStrong']>([
  ['READY TO PRINT', 'ready', 'positiveStrong'],
  ['IDLE', 'not_ready', 'positiveStrong'],
  ['NOT READY', 'not_ready', 'warningText'],
  ['COVER OPEN', 'not_ready', 'warningText'],
  ['COVER OPEN', 'finished', 'warningText'],
  ['CONFIRM TANK', 'ready', 'warningText'],
])('"%s" of a printer that is %s has the colour %s', (labelKey, state, color) => {
  const look = statusLook({ labelKey, state, online: true, offlineCause: null }, colors, i18n.t);
  expect(look.color).toBe(colors[color]);
});
