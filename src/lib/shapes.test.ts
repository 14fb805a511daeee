import { flag, id, list, mainList, needed, number, record, text, wholeRecord } from './shapes';

const part = { id: needed(id), name: text, size: number, isNew: flag, tags: list(text) };

it.each([
  [
    { id: 1, name: 'a', size: 2, isNew: false, tags: ['x'] },
    { id: 1, name: 'a', size: 2, isNew: false, tags: ['x'] },
  ],
  [{ id: 1, name: 7, size: '2', isNew: 'no', tags: { x: 1 }, other: 1 }, { id: 1 }],
  [
    { id: 'one', size: Infinity, tags: ['x', 7, null] },
    { id: 'one', tags: ['x'] },
  ],
  [{ id: '', name: 'a' }, undefined],
  [{ name: 'a' }, undefined],
  [[], undefined],
  ['<html>', undefined],
  [null, undefined],
])('reads %j as %j', (value, read) => {
  expect(record(part)(value)).toEqual(read);
});

it('loses a broken record, not the list around it', () => {
  expect(list(record(part))([{ id: 1 }, { name: 'a' }, null])).toEqual([{ id: 1 }]);
});

it.each([
  [[], []],
  [[{ id: 1 }, 7], [{ id: 1 }]],
  [
    [{ id: 1, name: 'a' }, { id: 2 }, { id: 1 }],
    [{ id: 1, name: 'a' }, { id: 2 }],
  ],
  [[{ name: 'a' }, 7], undefined],
  [{}, undefined],
])('reads the list %j that was asked for as %j', (value, read) => {
  expect(mainList(record(part), 'id')(value)).toEqual(read);
});

it('keeps of a whole record what it does not know, and nothing broken of what it does', () => {
  expect(wholeRecord(part)({ id: 1, name: 7, other: { kept: true } })).toEqual({ id: 1, other: { kept: true } });
});
