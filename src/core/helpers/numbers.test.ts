import { expect, it } from 'vitest'
import { moneyText, groupThousands } from './numbers'

it.each([
  [undefined, '0'],
  ['', '0'],
  [-1234, '-1,234'],
  [-123456, '-123,456'],
  [1234567.5, '1,234,567.5'],
  ['1234.5678', '1,234.5678'],
])('groups %s as %s', (value, expected) => expect(groupThousands(value)).toBe(expected))

it.each([
  [899, '899.00'],
  ['1388.5', '1388.50'],
  [0, '0.00'],
  ['', ''],
  [null, ''],
  ['面议', '面议'],
])('shows the amount %s as "%s"', (amount, expected) => expect(moneyText(amount)).toBe(expected))
