import { onlineManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { renderInApp } from './testing';
import { ThemedRefreshControl } from './ThemedRefreshControl';

jest.mock('../platform/RefreshControl', () => ({ RefreshControl: 'RefreshControl' }));

it('does not spin for as long as there is no network', async () => {
  await renderInApp(<ThemedRefreshControl onRefresh={() => new Promise(() => {})} testID="pull" />);
  const spins = () => screen.getByTestId('pull').props.refreshing as boolean;
  await fireEvent(screen.getByTestId('pull'), 'refresh');
  expect(spins()).toBe(true);
  await act(() => onlineManager.setOnline(false));
  expect(spins()).toBe(false);
  await act(() => onlineManager.setOnline(true));
  expect(spins()).toBe(true);
});
