/*
 * Walks through one choice from the closed row to the closed list.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { SettingsSelect } from './SettingsSelect';
import { renderInApp } from '../testing';

const UNITS = [
  { value: 'mm', label: 'Millimetres' },
  { value: 'in', label: 'Inches' },
];

it('shows the choice, opens the list and hands over what was picked', async () => {
  const onValueChange = jest.fn();
  await renderInApp(<SettingsSelect label="Units" value="mm" options={UNITS} onValueChange={onValueChange} />);

  // The button's name is made of the row's label and the label of the chosen option, not its value
  // 'mm'.
  await fireEvent.press(screen.getByRole('button', { name: 'Units, Millimetres' }));
  expect(screen.getByRole('radio', { name: 'Millimetres' })).toBeChecked();

  await fireEvent.press(screen.getByRole('radio', { name: 'Inches' }));
  expect(onValueChange).toHaveBeenCalledWith('in');
  // Picking closes the popup, and its radios go with it.
  expect(screen.queryByRole('radio')).toBeNull();
});
