import { expect, it } from 'vitest'
import {
  isMobileNumber,
  isPhone,
  isShortName,
  validateMoney,
  validateNonNegativeInteger,
  validateNoSpecialChars,
  withoutMarks,
  withoutMarksButPoint,
} from './texts'

it('removes blanks and punctuation, ASCII and Chinese', () => {
  expect(withoutMarks('a-b_c')).toBe('a-b_c')
  expect(withoutMarks('a b，c。')).toBe('abc')
  const ascii = String.fromCharCode(...Array.from({ length: 94 }, (_, index) => index + 33))
  expect(withoutMarks(ascii)).toBe(ascii.replace(/[^\w-]/g, ''))
  expect(withoutMarks('\t\u3000·‘’“”…、。《》【】！（），：；？￥')).toBe('')
  expect(withoutMarksButPoint('￥1,234.50 元')).toBe('1234.50元')
})

it.each([
  [
    'mainland mobiles',
    isMobileNumber,
    { '13812345678': true, '19912345678': true, '12812345678': false, '1381234567a': false },
  ],
  ['mobiles', isPhone, { '13812345678': true, '0912345678': true, '1912345678': false, '09123456789': false }],
  ['short names', isShortName, { 小明A1: true, '': false, 'a b': false, 一二三四五六七八九十百: false }],
] as const)('tells %s', (_what, test, cases) => {
  for (const [text, expected] of Object.entries(cases)) expect([text, test(text)]).toEqual([text, expected])
})

it.each([
  [validateMoney, ['0', '01', '12.5', '12.50', 12.5], ['', null, '12.', '.5', '12.505', '-1'], /金额格式/],
  [validateNonNegativeInteger, ['0', 12], ['', '1.0', '-3'], /非负整数/],
  [validateNoSpecialChars, ['门店 A-2', '"a", [b]?'], ['', 'a_b', 'a/b', 'a\\b'], /特殊字符/],
] as const)('validates a form field', (validate, good, bad, message) => {
  const outcome = (value: unknown) => {
    let told: unknown[] = []
    validate({}, value, (...error) => (told = error))
    return told[0] instanceof Error ? told[0].message : `passed with ${told.length}`
  }
  for (const value of good) expect([value, outcome(value)]).toEqual([value, 'passed with 0'])
  for (const value of bad) expect([value, outcome(value)]).toEqual([value, expect.stringMatching(message)])
})
