import { expect, test } from 'vitest'
import { Items } from './items'
import { cellWidths } from './placeTable'

test.each([
  [
    [0, 0, 0, 0, 0, 0, 0],
    [29, 29, 29, 29, 28, 28, 28],
  ],
  [
    [33.333, 33.333, 33.333],
    [67, 67, 66],
  ],
  [
    [15, 0, 10],
    [30, 67, 103],
  ],
  [[40], [200]],
])('cells of %j per cent are %j mm wide', (shares, widths) => expect(cellWidths(shares)).toEqual(widths))

test.each([
  [6, 0, 291],
  [10, 1, 10],
  [310, 2, 19],
])('%i mm below 285 mm lie %i pages on, at %i mm', (by, pages, y) => {
  const items = new Items()
  items.y = 285
  items.advance(by)
  expect([items.calls.length, items.y]).toEqual([pages, y])
})
