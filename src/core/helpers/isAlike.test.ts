import { expect, it } from 'vitest'
import { isAlike } from './isAlike'
import { mergeChanges } from './mergeChanges'

it.each<[unknown, unknown, boolean]>([
  [{ name: ' 王芳 ', price: '40.50' }, { name: '王芳', price: 40.5, remark: null }, true],
  [{ ids: [] }, { ids: null }, true],
  [{ ids: [] }, {}, true],
  [{ ids: [0] }, {}, false],
  ['2026-12-28 10:00', '2026-12-28 10:00:00', true],
  ['2026-12-28', '2026-12-28T00:00:00.000', true],
  ['2026-12-28 10:00', '2026-12-28 10:00:30', false],
  ['2026-12-28', '2026-12-29', false],
  [[1, 2], [2, 1], false],
])('a service stores %j as %j: %s', (one, other, expected) => {
  expect(isAlike(one, other)).toBe(expected)
  expect(isAlike(other, one)).toBe(expected)
})

it('blames no colleague for ids in another order, and takes over the order', () => {
  const was = { ids: [1, 2, 3] }
  expect(mergeChanges(was, was, { ids: [3, 1, 2] })).toEqual({ merged: { ids: [3, 1, 2] }, changes: [] })
  expect(mergeChanges(was, { ids: [1] }, { ids: [3, 1, 2] })).toEqual({ merged: { ids: [1] }, changes: [] })
  expect(mergeChanges(was, was, { ids: [3, 1] }).changes).toHaveLength(1)
})
