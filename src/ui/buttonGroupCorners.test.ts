import { cornersOf } from './buttonGroupCorners';

const ALL = ['topLeft', 'topRight', 'bottomLeft', 'bottomRight'];

it.each([
  { name: 'one button', tops: [0], corners: [ALL] },
  {
    name: 'side by side',
    tops: [0, 0, 0],
    corners: [['topLeft', 'bottomLeft'], [], ['topRight', 'bottomRight']],
  },
  {
    name: 'below each other',
    tops: [0, 46],
    corners: [
      ['topLeft', 'topRight'],
      ['bottomLeft', 'bottomRight'],
    ],
  },
  {
    name: 'two above one',
    tops: [0, 0, 46],
    corners: [['topLeft'], ['topRight'], ['bottomLeft', 'bottomRight']],
  },
])('buttons round the corners of their group: $name', ({ tops, corners }) => {
  expect(tops.map((_, index) => [...cornersOf(index, tops)])).toEqual(corners);
});
