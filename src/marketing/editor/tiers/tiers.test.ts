import { expect, test } from 'vitest'
import { faultOfTiers, strictTiers, usualTiers } from './faultOfTiers'

const incomplete = '请补全权益信息!'
const few = '权益至少设置两组'
const fewOfOthers = '请至少上传两组权益信息!'
const rising = '邀请人数要大于上一级的邀请人数！'

test.each([
  ['no tier at all', [], undefined, undefined],
  [
    'counts that rise',
    [
      [3, '1'],
      [5, '2'],
    ],
    undefined,
    undefined,
  ],
  [
    'equal counts',
    [
      [3, '1'],
      [3, '2'],
    ],
    rising,
    rising,
  ],
  [
    'counts that read as smaller texts',
    [
      [9, '1'],
      [10, '2'],
    ],
    undefined,
    undefined,
  ],
  [
    'counts that fall',
    [
      [10, '1'],
      [9, '2'],
    ],
    rising,
    rising,
  ],
  ['one tier', [[3, '1']], few, fewOfOthers],
  [
    'a tier without goods',
    [
      [3, '1'],
      [5, ''],
    ],
    incomplete,
    fewOfOthers,
  ],
  [
    'a third tier without a count',
    [
      [3, '1'],
      [5, '2'],
      ['', '3'],
    ],
    incomplete,
    incomplete,
  ],
] as const)('tiers with %s', (_title, tiers, strict, usual) => {
  const friendRightsList = tiers.map(([count, productIds]) => ({ inviterPersonNum: String(count), productIds }))
  const form = { friendRightsList, activityStime: '2026-01-01 00:00:00' }
  expect([faultOfTiers(form, strictTiers), faultOfTiers(form, usualTiers)]).toEqual([strict, usual])
  const withoutTime = faultOfTiers({ ...form, activityStime: '' }, usualTiers)
  expect(withoutTime).toBe(tiers.length ? '请选择活动时间' : undefined)
})
