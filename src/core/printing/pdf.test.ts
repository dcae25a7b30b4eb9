import { expect, it } from 'vitest'
import { sheetStrips } from './pdf'

it('cuts a picture into one strip per sheet', () => {
  // 1700 px are 170 mm: a sheet takes 2570 rows
  expect(sheetStrips(1700, 2570)).toEqual([{ top: 0, height: 2570 }])
  expect(sheetStrips(1700, 2571)).toEqual([
    { top: 0, height: 2570 },
    { top: 2570, height: 1 },
  ])
  expect(sheetStrips(0, 100)).toEqual([])
})
