import { act, fireEvent, screen } from '@testing-library/react-native';

import { renderInApp } from '../../../ui/testing';
import { PrintRevealViewport } from './PrintRevealViewport';

const shown = () => screen.getByTestId('hero-picture').queryAll(({ props }) => props.source?.[0]?.uri)[0]!;
const viewport = (signature: string) => (
  <PrintRevealViewport
    picture={{ state: 'ready', uri: `data:photo?signature=${signature}`, takenAt: null, standInUri: 'data:model' }}
    standIn={null}
    isOffline={false}
    onAspect={jest.fn()}
  />
);

it('shows the model in place of a photo that is gone, also when its address has been signed anew', async () => {
  const { rerender } = await renderInApp(viewport('1'));
  expect(shown().props.source[0].uri).toBe('data:photo?signature=1');
  await act(() => fireEvent(shown(), 'error', { nativeEvent: { error: 'gone' } }));
  expect(shown().props.source[0].uri).toBe('data:model');
  await rerender(viewport('2'));
  expect(shown().props.source[0].uri).toBe('data:model');
  expect(screen.queryByTestId('hero-picture-failed')).toBeNull();
});
