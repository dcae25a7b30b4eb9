import { expect, test } from 'vitest'
import { auditStates, flowStatus } from '../../../facts/money'
import { stageStates } from '../../../facts/orders'
import type { ClerkTotal, PerformanceRow } from '../../../src/salary/performance/performance.api'
import { askStudio } from '../../../test/askStudio'
import { changeStage } from '../../common/orders/records'
import { refundsOf } from '../../common/payments/returns'
import { dayAfter, today } from '../../kernel/days'
import { addFlow } from '../../payments/addFlow'
import { allocate } from '../../payments/allocate'

const [manager, seller, colleague, photographer, finance] = [1, 4, 5, 6, 21]
const always = { beginPaymentTime: '2020-01-01', pageSize: 9999 }

function open() {
  const { records, ask } = askStudio()
  const post = (clerkId: number, name: string, body: object = {}) =>
    ask(clerkId, `post /erpApi/achievement/${name}`, body)
  async function list(clerkId: number, query: object = {}) {
    const { data } = await post(clerkId, 'getAchievements', { ...always, ...query })
    return (data as { page: { content: PerformanceRow[] } }).page.content
  }
  async function earners(clerkId: number, query: object = {}) {
    const { data } = await post(clerkId, 'getClerkAchievementTotal', { ...always, ...query })
    return (data as { list: ClerkTotal[] }).list.map((one) => one.clerkId)
  }
  return { records, collection: records.collection, post, list, earners }
}

test('everybody sees as far as their rights go, whatever they ask for: in rows, sums and files', async () => {
  const { collection, post, list, earners } = open()
  const departmentOf = (id: number) => collection('clerks').find(id)!.departmentId
  const all = await earners(manager)
  expect(new Set(all.map(departmentOf)).size).toBeGreaterThan(1)
  expect(await earners(finance)).toEqual(all)
  expect(new Set((await earners(seller)).map(departmentOf))).toEqual(new Set([departmentOf(seller)]))
  expect(await earners(seller)).toContain(colleague)

  const [flow] = collection('flows')
    .where({ storeId: 1 })
    .filter(({ achievements }) => achievements.length === 1)
  const [share] = flow!.achievements
  collection('flows').patch(flow!.id, {
    achievements: [share!, { ...share!, id: 2, clerkId: photographer, clerkName: '何嘉树' }],
  })
  expect(await earners(photographer)).toEqual([photographer])
  const own = `何嘉树:${share!.achievementAmount.toFixed(2)}`
  const rows = await list(photographer)
  expect(rows.find(({ flowId }) => flowId === flow!.id)!.achievementInfo).toBe(own)
  expect(rows.filter(({ achievementInfo }) => !/^何嘉树:[\d.]+$/.test(achievementInfo))).toEqual([])
  expect(await list(photographer, { clerkIds: [seller], storeIds: [2], deptIds: [] })).toEqual([])
  expect(await post(photographer, 'exportAchievements', { ...always, clerkIds: [seller] })).toMatchObject({ code: 0 })
})

test('work that ends today brings an old payment into the list, with that share alone', async () => {
  const { records, collection, list } = open()
  const round = collection('rounds')
    .where({ delType: 0 })
    .find(({ orderId, stages }) => {
      const [paid] = collection('flows').where({ orderId, storeId: 1, status: 1 })
      return (
        stages.beginner.status !== stageStates.done &&
        stages.beginner.clerks.length &&
        paid &&
        paid.paymentTime < dayAfter(-3)
      )
    })!
  const ofOrder = async (query: object) => {
    const { orderNum } = collection('orders').find(round.orderId)!
    return (await list(finance, { beginPaymentTime: today(), queryText: orderNum, ...query })).map(
      (row) => row.achievementInfo,
    )
  }
  expect(await ofOrder({ timeType: 1 })).toEqual([])
  changeStage(records, round.id, 'beginner', { status: stageStates.done })
  allocate(records, round, 'beginner')
  const [{ clerkName } = { clerkName: '' }] = round.stages.beginner.clerks
  const infos = await ofOrder({ timeType: 1 })
  expect(infos.length).toBeGreaterThan(0)
  expect(infos.filter((info) => !new RegExp(`^${clerkName}:[\\d.]+$`).test(info))).toEqual([])
  expect(await ofOrder({ timeType: 0 })).toEqual([])
})

test('shares are corrected by who may, until an auditor has looked at the payment', async () => {
  const { collection, post } = open()
  const [flow] = collection('flows').where({ storeId: 1, auditStatus: auditStates.open, status: 1 })
  const tooMuch = { money: 200_000, achievementAmount: 99_999 }
  const achievements = [{ clerkId: colleague, rate: 50, achievementType: 2, ...tooMuch }]
  const correct = (clerkId: number) => post(clerkId, 'updateAchievementsByFlowId', { flowId: flow!.id, achievements })
  expect(await correct(seller)).toMatchObject({ code: 0 })
  expect(await correct(finance)).toMatchObject({ code: 1 })
  expect(collection('flows').find(flow!.id)!.achievements).toMatchObject([
    { clerkId: colleague, achievementAmount: flow!.received / 2, achievementType: 2, allocatedAt: flow!.paymentTime },
  ])
  collection('flows').patch(flow!.id, { auditStatus: auditStates.passed })
  expect(await correct(finance)).toMatchObject({ code: 0, msg: expect.stringContaining('已审核') })

  const [paid] = collection('flows')
    .where({ storeId: 1, auditStatus: auditStates.open })
    .filter(({ orderServices }) => orderServices.length)
  const [line] = paid!.orderServices
  const shareLine = (serviceId: number) => {
    const tDravelAchievementServiceParamVoList = [{ serviceId, achievements }]
    return post(finance, 'updateAchievementsByFlowId/service', {
      flowId: paid!.id,
      tDravelAchievementServiceParamVoList,
    })
  }
  expect(await shareLine(-1)).toMatchObject({ code: 0 })
  collection('flows').patch(paid!.id, { orderServices: [{ ...line!, received: 10 }] })
  expect(await shareLine(line!.serviceId)).toMatchObject({ code: 1 })
  expect(collection('flows').find(paid!.id)!.achievements).toMatchObject([{ amount: 10, achievementAmount: 5 }])

  // nobody earns from a deposit before it pays for something
  const [deposit] = collection('flows').where({ storeId: 1, status: flowStatus.deposit })
  collection('flows').patch(deposit!.id, { auditStatus: auditStates.open })
  const ofDeposit = { flowId: deposit!.id, achievements }
  expect(await post(finance, 'updateAchievementsByFlowId', ofDeposit)).toMatchObject({ msg: '该笔款项不计业绩' })
})

test('who corrects the shares of a refund finds and keeps what was taken from each', async () => {
  const { collection, post } = open()
  const [refund] = collection('flows').where({ storeId: 1, status: flowStatus.earlyRefund, cancelStatus: 0 })
  const { id: flowId, received } = refund!
  // two payments were given back, from which different people had earned
  const of = (id: number, amount: number) => ({ id, clerkId: id + 3, amount, rate: 100, achievementAmount: amount })
  const parts = [received / 4, received - received / 4]
  const achievements = parts.map((part, place) => ({ ...refund!.achievements[0]!, ...of(place + 1, part) }))
  collection('flows').patch(flowId, { auditStatus: auditStates.open, achievements })
  const { data } = await post(finance, 'getAchievementsByFlowId', { flowId })
  expect(data).toMatchObject([{ rate: 25 }, { rate: 75 }])
  expect(await post(finance, 'updateAchievementsByFlowId', { flowId, achievements: data })).toMatchObject({ code: 1 })
  expect(
    collection('flows')
      .find(flowId)!
      .achievements.map((one) => one.achievementAmount),
  ).toEqual(parts)
})

test('a refund is taken from whoever turns out to have earned on the payment, unless somebody has decided otherwise', async () => {
  const { records, collection, post } = open()
  const [paid] = collection('flows')
    .where({ storeId: 1, status: flowStatus.whole, auditStatus: auditStates.open })
    .filter((flow) => flow.achievements.length && !refundsOf(records, flow).length)
  const { id: flowId, orderId, customerId, storeId, payMethodId } = paid!
  const of = (clerkId: number) => [{ ...paid!.achievements[0]!, clerkId, rate: 100, achievementAmount: paid!.received }]
  function giveBack(received: number, more = {}) {
    const status = flowStatus.earlyRefund
    const refund = { orderId, customerId, storeId, payMethodId, status, collectionTypeId: status, received }
    return addFlow(records, { ...refund, ...more }).id
  }
  collection('flows').patch(flowId, { achievements: [] })
  const unearned = giveBack(10, { achievements: [] }) // as the dialog sends it where nobody has earned
  collection('flows').patch(flowId, { achievements: of(seller) })
  const [asPaid, byHand] = [giveBack(100), giveBack(50, { achievements: of(photographer) })]
  const takenFrom = (id: number) =>
    collection('flows')
      .find(id)!
      .achievements.map(({ clerkId, achievementAmount }) => [clerkId, achievementAmount])
  const correct = () =>
    post(finance, 'updateAchievementsByFlowId', { flowId, achievements: [{ clerkId: colleague, rate: 60 }] })

  collection('flows').patch(asPaid, { auditStatus: auditStates.passed })
  expect(await correct()).toMatchObject({ code: 0, msg: expect.stringContaining('退款已审核') })
  expect(takenFrom(flowId)).toEqual([[seller, paid!.received]])
  collection('flows').patch(asPaid, { auditStatus: auditStates.open })
  expect(await correct()).toMatchObject({ code: 1 })
  expect([asPaid, unearned].map(takenFrom)).toEqual([[[colleague, 60]], [[colleague, 6]]])
  expect(takenFrom(byHand)).toEqual([[photographer, paid!.received]])
})

test.each([
  [{ type: 1, status: 1, settingItems: [{ clerkType: 3, rate: 101 }] }],
  [
    {
      type: 1,
      status: 1,
      settingItems: [
        { clerkType: 3, rate: 5 },
        { clerkType: 3, rate: 6 },
      ],
    },
  ],
  [{ type: 3, masterRate: '10.005' }],
  [{ type: 9 }],
])('no store splits by %j, nor saves the others with it', async (wrong) => {
  const { collection, post } = open()
  const before = collection('splitSettings').all()
  expect(await post(manager, 'updateAchievementSettings', [{ type: 5, masterRate: 1 }, wrong])).toMatchObject({
    code: 0,
  })
  expect(collection('splitSettings').all()).toEqual(before)
})
