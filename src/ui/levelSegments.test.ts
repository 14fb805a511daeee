import { levelSegments } from './levelSegments';

it.each([
  [-0.5, 0, 'danger'],
  [NaN, 0, 'danger'],
  [0.0001, 1, 'danger'],
  [0.2, 1, 'danger'],
  [0.4, 2, 'warning'],
  [0.41, 3, 'positive'],
  [0.848, 5, 'positive'],
  [1.3, 5, 'positive'],
])('a level of %d lights %d segments in the %s tone', (fraction, lit, tone) => {
  expect(levelSegments(fraction)).toEqual({ lit, tone });
});
