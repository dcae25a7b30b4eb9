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
  ['https://a/1.jpg?Expires=1&Signature=x%3D', 'https://a/1.jpg?Expires=2&Signature=y', true],
  ['<img src="https://a/1.jpg?e=1&amp;sign=x">婚纱', '<img src="https://a/1.jpg?e=2&amp;sign=y">婚纱', true],
  ['<img src="https://a/1.jpg?sign=x">婚纱', '<img src="https://a/1.jpg?sign=y">写真', false],
  ['https://a/1.jpg?sign=x,https://a/2.jpg?sign=x', 'https://a/1.jpg?sign=y,https://a/3.jpg?sign=y', false],
  [
    'https://a/1.jpg?x-oss-process=resize,w_9/crop&sign=x',
    'https://a/1.jpg?x-oss-process=resize,w_9/crop&sign=y',
    true,
  ],
  ['https://a/photos?id=1', 'https://a/photos?id=2', false],
])('a service stores %j as %j: %s', (one, other, expected) => {
  expect(isAlike(one, other)).toBe(expected)
  expect(isAlike(other, one)).toBe(expected)
})

it('keeps a picture out that was taken out, though its address is signed anew', () => {
  const signedBy = (signature: string) => ({
    pictures: ['a', 'b'].map((name) => `https://c/${name}.jpg?Signature=${signature}`),
  })
  const mine = { pictures: signedBy('x').pictures.slice(1) }
  expect(mergeChanges(signedBy('x'), mine, signedBy('y'))).toEqual({ merged: mine, changes: [] })
})

it('blames no colleague for ids in another order, and takes over the order', () => {
  const was = { ids: [1, 2, 3] }
  expect(mergeChanges(was, was, { ids: [3, 1, 2] })).toEqual({ merged: { ids: [3, 1, 2] }, changes: [] })
  expect(mergeChanges(was, { ids: [1] }, { ids: [3, 1, 2] })).toEqual({ merged: { ids: [1] }, changes: [] })
  expect(mergeChanges(was, was, { ids: [3, 1] }).changes).toHaveLength(1)
})
