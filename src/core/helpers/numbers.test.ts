import { reactive } from 'vue'
import { expect, it } from 'vitest'
import {
  cleanNumberText,
  moneyText,
  groupThousands,
  onFormatBlur,
  onFormatInput,
  onFormatTableBlur,
  onFormatTableInput,
} from './numbers'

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

it.each([
  ['a12.345', true, false, '12.34'],
  ['1.2.3', true, false, '1.2'],
  ['.5', true, false, '.5'],
  ['12.9', false, false, '12'],
  ['1-2-3', false, false, '123'],
  ['-1-2', false, true, '-1'],
  ['-12.345', true, true, '-12.34'],
  [null, true, true, ''],
  [12.5, true, false, '12.5'],
])('cleans %s (decimals %s, negative %s) to "%s"', (text, decimal, negative, expected) =>
  expect(cleanNumberText(text, decimal, negative)).toBe(expected),
)

it('cleans fields while they are typed and leaves numbers or empty texts', () => {
  const form = reactive({ coupon: { money: '12.5元' as unknown, count: '' as unknown }, a: { b: { c: { d: 'x1' } } } })
  onFormatInput(form, 'coupon.money', true)
  expect(form.coupon.money).toBe('12.5')
  onFormatBlur(form, 'coupon.money')
  onFormatBlur(form, 'coupon.count')
  expect(form.coupon).toEqual({ money: 12.5, count: '' })
  form.coupon.money = '.'
  onFormatBlur(form, 'coupon.money')
  expect(form.coupon.money).toBe('')
  onFormatInput(form, 'a.b.c.d')
  expect(form.a.b.c.d).toBe('1')

  const row: { price: string | number; count: number | null } = { price: '3.999', count: null }
  onFormatTableInput(row, 'price', true)
  expect(row.price).toBe('3.99')
  onFormatTableBlur(row, 'price', true)
  onFormatTableBlur(row, 'count')
  expect(row).toEqual({ price: 3.99, count: '' })
})
