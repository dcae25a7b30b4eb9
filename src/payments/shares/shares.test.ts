import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { loadPaidLines } from '../paid-lines/paidLines.api'
import { byPosts } from './defaultEarners'
import { resultInCents } from './sentShares'
import type { ShareRules } from './shareRules'
import { loadSplitByPosts, storedEarner } from './shares.api'
import { useShares } from './useShares'

const rules: ShareRules = {
  roundsOff: ['rows', 'typedAmount'],
  sent: (row, place) => ({ result: resultInCents(row), isMaster: place }),
}

function sharesOf(amount: string, clerkIds: number[], more: Partial<ShareRules> = {}) {
  openStudio()
  const shares = useShares({ ...rules, ...more })
  shares.set(
    [{ earners: clerkIds.map((clerkId) => ({ clerkId, clerkName: `员工${clerkId}`, percentage: 100 })) }],
    amount,
  )
  return { shares, group: shares.groups[0]! }
}

test.each([
  ['333.33', '166.665', '166.67'],
  ['2.01', '1.005', '1.01'],
])('half of %s is shown as %s and sent as %s', (amount, shown, result) => {
  const { shares, group } = sharesOf(amount, [1, 2, 3])
  shares.giveAll(group, 'half')
  expect(shares.sent()[2]).toMatchObject({ result, achievementInfo: `员工1:${shown};员工2:${shown};员工3:${shown}` })
})

test('a typed amount stands, also once it is stored, until its ratio or the whole changes', () => {
  const { shares, group } = sharesOf('10000', [1])
  const [row] = group.rows
  const sent = () => shares.sent().map(({ rate, result }) => [Number(rate), Number(result)])
  shares.typeAmount(group, row!, '3333.33')
  expect(sent()).toEqual([[33.33, 3333.33]])

  const stored = { clerkId: 1, clerkName: '员工1', rate: 33.33, achievementAmount: 3333.33 }
  shares.set([{ earners: [storedEarner(stored)] }], 10_000)
  expect(sent()).toEqual([[33.33, 3333.33]])
  shares.follow(20_000)
  expect(sent()).toEqual([[33.33, 6666]])
  shares.set([{ earners: [storedEarner(stored)] }], 20_000)
  expect(sent()).toEqual([[33.33, 6666]])
})

test('where another person leaves a share automatic, another ratio for all does not', () => {
  const { shares, group } = sharesOf('100', [1, 2], { keepsOrigin: ['person'] })
  const origins = () => group.rows.map(({ achievementType }) => achievementType)
  shares.choose(group, group.rows[0]!, { clerkId: 3, clerkName: '某人' })
  expect(origins()).toEqual([0, 0])
  shares.giveAll(group, 'half')
  expect(origins()).toEqual([2, 2])
})

test('who changes one share of a payment leaves those that the service gave to others as they are', () => {
  const { shares } = sharesOf('100', [])
  const given = { clerkName: '某人', percentage: 10, achievementType: 1 }
  shares.set(
    [
      {
        earners: [
          { ...given, clerkId: 1 },
          { ...given, clerkId: 2 },
        ],
      },
    ],
    100,
  )
  shares.typeRatio(shares.groups[0]!, shares.groups[0]!.rows[0]!, 20)
  expect(shares.sent().map(({ achievementType }) => achievementType)).toEqual([2, 1])
})

test.each([
  ['neighbours', 1, 1],
  ['neighbours', 2, undefined],
  ['all', 1, undefined],
] as const)('among %s, choosing person %i for the third of three rows gives %s', async (among, clerkId, expected) => {
  const { shares, group } = sharesOf('100', [1, 2, 3], { twice: { text: '业绩人不能重复!', among } })
  shares.choose(group, group.rows[2]!, { clerkId, clerkName: '某人' })
  await nextTick()
  expect(group.rows[2]!.clerkId).toBe(expected)
  expect(toasts()).toEqual(expected ? [] : ['业绩人不能重复!'])
})

test('nobody stands for two posts side by side where neighbours are told', async () => {
  const { shares, group } = sharesOf('100', [1, 2], { twice: { text: '业绩人不能重复!', among: 'neighbours' } })
  group.rows.forEach((row, place) => (row.clerkType = place + 1))
  shares.choose(group, group.rows[1]!, { clerkId: 1, clerkName: '某人' })
  await nextTick()
  expect([group.rows[1]!.clerkId, toasts()]).toEqual([undefined, ['业绩人不能重复!']])
})

test.each([
  [undefined, [60, 60, 10]],
  ['mainTakers', [100, 10]],
  ['everybody', [100, 100]],
] as const)('without a second taker, and %s taking all, the ratios are %j', (withoutSecondTaker, expected) => {
  const post = (clerkType: number, rate: number, states: number[]) => ({
    clerkType,
    rate,
    clerks: states.map((status) => ({ clerkId: 1, clerkName: '', clerkType, departmentId: 1, status })),
  })
  const split = { status: 1, selectClerks: [], settingItems: [post(1, 60, [1, 0]), post(2, 40, []), post(3, 10, [1])] }
  expect(byPosts(split, { withoutSecondTaker })!.map(({ percentage }) => percentage)).toEqual(expected)
})

test('a post that nobody holds and a product that nobody earns from may come without their lists', async () => {
  const { answer } = openStudio()
  answer(/getAchievementSettingByOrder/, { code: 1, data: { status: 1, settingItems: [{ clerkType: 1, rate: 60 }] } })
  answer('getAchievementsByFlowId/service', { code: 1, data: [{ serviceId: 5, serviceName: '相框' }] })
  const split = await loadSplitByPosts({ type: 1 })
  expect(split.ok && byPosts(split.data)).toEqual([])
  const line = { name: '相框', earners: [], line: { received: '300' } }
  expect(await loadPaidLines({ flowId: 1 }, 300)).toMatchObject({ data: [line] })
})
