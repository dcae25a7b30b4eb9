import { expect, test } from 'vitest'
import { capitalAmount } from './capitalAmount'

test.each([
  [0, '零元整'],
  [0.05, '零元零角伍分'],
  [0.5, '零元伍角零分'],
  [100, '壹佰元整'],
  ['1005', '壹仟零伍元整'],
  [200.08, '贰佰元零角捌分'],
  [1234.5, '壹仟贰佰叁拾肆元伍角零分'],
  [30000.5, '叁万元伍角零分'],
  [100000, '壹拾万元整'],
  [1000001, '壹佰万零壹元整'],
  [100000001, '壹亿零壹元整'],
  [1e10, '壹佰亿元整'],
  [12.345, '壹拾贰元叁角肆分'],
  [0.1 + 0.7, '零元捌角零分'],
  [1e-7, '零元整'],
  [-20, '负贰拾元整'],
  [1e12, '1000000000000.00元'],
  [null, ''],
  ['', ''],
])('%s is written %s', (amount, words) => expect(capitalAmount(amount)).toBe(words))

/** Reads the words as a bank clerk would. */
function fenOf(words: string) {
  const steps: Record<string, number> = { 拾: 10, 佰: 100, 仟: 1000 }
  const groups: Record<string, number> = { 亿: 1e10, 万: 1e6, 元: 100, 角: 10, 分: 1 }
  let [fen, group, digit] = [0, 0, 0]
  for (const word of words) {
    if (word in steps) [group, digit] = [group + digit * steps[word]!, 0]
    else if (word in groups) [fen, group, digit] = [fen + (group + digit) * groups[word]!, 0, 0]
    else digit = '零壹贰叁肆伍陆柒捌玖'.indexOf(word)
  }
  return fen
}

test('amounts read back to the fen, wherever their zeros stand', () => {
  const small = Array.from({ length: 10_000 }, (_, fen) => fen)
  const everyPatternOfZeros = Array.from({ length: 2 ** 14 }, (_, pattern) => Number(pattern.toString(2)) * 7)
  expect([...small, ...everyPatternOfZeros].filter((fen) => fenOf(capitalAmount(fen / 100)) !== fen)).toEqual([])
})
