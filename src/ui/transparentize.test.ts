import { transparentize } from './transparentize';

it.each([
  ['#F0A', '#FF00AA00'],
  ['#FFFF', '#FFFFFF00'],
  ['#1a1918', '#1a191800'],
  ['#ABCDEF12', '#ABCDEF00'],
  ['rgba(0,0,0,0.6)', 'rgba(0, 0, 0, 0)'],
  ['rgb( 1 , 2.5 , 3 )', 'rgba(1, 2.5, 3, 0)'],
  ['white', 'transparent'],
  ['#12345', 'transparent'],
])('%s fades to %s', (colour, expected) => {
  expect(transparentize(colour)).toBe(expected);
});
