import { expect, it } from 'vitest'
import { isEqual } from './isEqual'

it.each([
  [{ a: 1, b: [1, { c: 2 }] }, { b: [1, { c: 2 }], a: 1 }, true],
  [{ a: 1 }, { b: 1 }, false],
  [{ a: undefined }, { b: undefined }, false],
  [{ a: 1 }, { a: 1, b: 2 }, false],
  [[1, 2], [2, 1], false],
  [null, {}, false],
  [null, null, true],
  ['1', 1, false],
  [{ a: NaN }, { a: NaN }, true],
  [{ from: new Date(1) }, { from: new Date(2) }, false],
  [{ from: new Date(1) }, { from: new Date(1) }, true],
])('compares %j with %j', (a, b, expected) => expect(isEqual(a, b)).toBe(expected))
