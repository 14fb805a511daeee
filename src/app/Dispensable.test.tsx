import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { renderInApp } from '../ui/testing';
import { Dispensable } from './Dispensable';

function Broken(): never {
  throw new Error('cannot be drawn');
}

it('goes when it cannot be drawn, and leaves the rest of the app', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const onFailure = jest.fn();
  await renderInApp(
    <>
      <Text>the printer</Text>
      <Dispensable name="Sample" onFailure={onFailure}>
        <Broken />
      </Dispensable>
    </>,
  );
  expect(screen.getByText('the printer')).toBeOnTheScreen();
  expect(onFailure).toHaveBeenCalledTimes(1);
});
