import { createListeners } from './listeners';

test('every listener hears, whatever the others do, but none that has been taken away meanwhile', () => {
  const { subscribe, notify } = createListeners();
  const heard: string[] = [];
  subscribe(() => {
    heard.push('broken');
    throw new Error('broken');
  });
  subscribe(() => {
    heard.push('first');
    endSecond();
  });
  const endSecond = subscribe(() => heard.push('second'));
  subscribe(() => heard.push('third'));

  notify();
  expect(heard).toEqual(['broken', 'first', 'third']);
});
