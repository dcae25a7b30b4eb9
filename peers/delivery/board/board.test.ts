import { expect, test } from 'vitest'
import { stageStates } from '../../../facts/orders'
import { askStudio } from '../../../test/askStudio'
import { moveProducts, type Step } from '../../common/delivery/progress'
import { changeStage, keyOf, roundOf, type StageName } from '../../common/orders/records'
import { colleague, momentAt } from '../../customers/demoPeople'
import { addDemoOrder } from '../../orders/demoOrder'
import { states } from './states'

interface Row {
  orderNum: string
  overdue: number
  warning: string
  [field: string]: unknown
}
type Counts = Record<number, number>
const { running, done } = stageStates

function openBoard() {
  const { records, ask } = askStudio()
  const manager = colleague(records, 1, '店长').clerkId
  const call = (name: string, body: object = {}, clerkId = manager) =>
    ask(clerkId, `post /erpApi/process/${name}`, body)
  const rows = async (query: object) =>
    ((await call('getOrderList', { pageSize: 300, ...query })).data as { content: Row[] }).content
  const counts = async (query: object) => (await call('getOrderListCount', query)).data as Counts

  /** An order that has no date yet. */
  function addOrder() {
    const order = addDemoOrder(records, { storeId: 1, sery: '周岁抓周礼', rounds: [[1]] })
    const round = roundOf(records, { orderId: order.id })!
    const spots = records.collection('arrangements')
    return {
      order,
      round,
      shoot: (fields: object) => spots.where(keyOf(round)).forEach(({ id }) => spots.patch(id, fields)),
    }
  }
  return { records, manager, call, rows, counts, addOrder }
}

test('a round is found in the right states at every step of its road', async () => {
  const { records, manager, counts, addOrder } = openBoard()
  const { order, round, shoot } = addOrder()
  const stage = (name: StageName, status: number) => () => changeStage(records, round.id, name, { status })
  const move = (step: Step, count?: number) => () => {
    const products = records.collection('orderProducts').where(keyOf(round)).slice(0, count)
    const clerk = records.collection('clerks').find(manager)!
    moveProducts({ collection: records.collection, clerk }, products, { step, done: true })
  }
  const road: [string, () => unknown, number[]][] = [
    ['opened', () => {}, [1]],
    ['booked', () => shoot({ photographerStartDate: momentAt(0, '09:00') }), [2]],
    ['being shot', () => shoot({ photographerStatus: running }), [3]],
    ['shot', () => shoot({ photographerStatus: done }), [4, 5]],
    ['being retouched', stage('beginner', running), [4, 5]],
    ['retouched', stage('beginner', done), [5, 6]],
    ['being selected', stage('select', running), [7]],
    ['selected', stage('select', done), [8, 9, 15]],
    ['finely retouched', stage('refiner', done), [9, 10, 15]],
    ['waiting for the customer', stage('lookRefiner', 3), [9, 11, 15]],
    ['looked at', stage('lookRefiner', done), [9, 12, 15, 21]],
    ['designed', stage('designer', done), [13, 15, 21]],
    ['waiting for a repair', stage('lookDesigner', 2), [14, 15, 21]],
    ['approved', stage('lookDesigner', done), [15, 16, 21]],
    ['one product sent', move('send', 1), [15, 16, 17, 21]],
    ['all sent', move('send'), [17]],
    ['all back', move('arrive'), [18]],
    ['one reworked', move('rework', 1), [17, 18]],
    ['back again', move('arrive'), [18]],
    ['one picked up', move('take', 1), [18, 19]],
    ['all picked up', move('take'), [20]],
  ]
  for (const [name, step, expected] of road) {
    step()
    const found = Object.entries(await counts({ queryText: order.orderNum })).filter(([, count]) => count)
    expect([name, found.map(([index]) => Number(index))]).toEqual([name, expected])
  }
})

test.each([{}, { isOverTime: 1 }])(
  'with %j every count is the length of its list, and the halves of a state make the whole',
  async (query) => {
    const { call, rows, counts } = openBoard()
    const counted = await counts(query)
    for (const { index: columnIndex, booking } of states) {
      expect([columnIndex, (await rows({ ...query, columnIndex })).length]).toEqual([columnIndex, counted[columnIndex]])
      if (!Object.keys(query).length) expect([columnIndex, counted[columnIndex]]).not.toEqual([columnIndex, 0])
      if (!booking) continue
      const halves = (await call('getOrderListChildCount', { ...query, columnIndex, [booking]: 0 })).data as number[]
      const booked = (await rows({ ...query, columnIndex, [booking]: 1 })).length
      expect(halves).toEqual([booked, counted[columnIndex]! - booked])
    }
  },
)

test("a round is overdue by its plan's rule unless it has a date of its own, and warned of as the store has set", async () => {
  const { records, call, rows, addOrder } = openBoard()
  const { order, round, shoot } = addOrder()
  shoot({ photographerStatus: done, finished: momentAt(-5, '10:00') })
  const times = async () =>
    (await rows({ columnIndex: 4, queryText: order.orderNum, isOverTime: 1 })).map((row) => [row.overdue, row.warning])
  expect(await times()).toEqual([[3, '拍摄完成后5天未初修']])

  await call('addProcessPlan', { planName: '慢工' })
  const planId = records.collection('processPlans').all().at(-1)!.id
  await call('updateServiceTypePlan', { planId, serviceIds: [order.serviceTypeId] })
  await call('saveProcessRule', { planId, stepId1: 2, timeType: 1, day: 4, stepId2: 3 })
  await call('updateWarnSetting', { id: 2, status: 1, day: 6 })
  expect(await times()).toEqual([[1, '']])

  await call('deleteProcessPlan', { planId })
  expect(await times()).toEqual([[3, '']])
  changeStage(records, round.id, 'beginner', { planned: momentAt(0, '18:00') })
  expect(await times()).toEqual([])
})

test('the conditions that the board has in a way of its own', async () => {
  const { records, rows, addOrder } = openBoard()
  const { order, round } = addOrder()
  const designer = colleague(records, 1, '设计师')
  records.collection('orders').patch(order.id, { marryDate: '2020-05-20' })
  changeStage(records, round.id, 'designer', { clerks: [designer] })
  const cases: [object, boolean][] = [
    [{ clerkType: 8, clerkIds: [designer.clerkId] }, true],
    [{ clerkType: 7, clerkIds: [designer.clerkId] }, false],
    [{ designerId: designer.clerkId, refinerId: 0 }, true],
    [{ refinerId: designer.clerkId }, false],
    [{ timeType3: 3, month3: '05' }, true],
    [{ timeType3: 3, month3: '06' }, false],
    [{ seryIds: [order.seryId], serviceTypeId: order.serviceTypeId, beginnerStatus: ['0'] }, true],
    [{ seryIds: [9999] }, false],
    [{ beginnerStatus: ['1', '2'] }, false],
    [{ isArrangeclerk: 0 }, true],
  ]
  for (const [query, isFound] of cases) {
    const found = await rows({ columnIndex: 1, queryText: order.orderNum, ...query })
    expect([query, found.length > 0]).toEqual([query, isFound])
  }
})

test("settings are the manager's, and those of another store are out of reach", async () => {
  const { records, call } = openBoard()
  const { id: planId } = records.collection('processPlans').all()[0]!
  const { id } = records.collection('processRules').all()[0]!
  const neighbour = colleague(records, 2, '店长').clerkId
  const answers = [
    await call('deleteProcessPlan', { planId }, colleague(records, 1, '前台').clerkId),
    await call('deleteProcessPlan', { planId }, neighbour),
    await call('saveProcessRule', { id, planId: -1, stepId1: 2, timeType: 1, day: 9, stepId2: 3 }, neighbour),
    await call('saveProcessRule', { planId: -1, stepId1: 1, timeType: 1, day: 9, stepId2: 3 }),
    await call('saveProcessRule', { planId: -1, stepId1: 6, timeType: 0, day: 9, stepId2: 7 }),
  ]
  expect(answers.map(({ msg }) => msg)).toEqual([
    '您没有权限进行此操作，请联系店长',
    '该方案不存在或已删除',
    '该规则不存在或已删除',
    '初修已经选过了',
    '设计不能排在精修看版之前',
  ])
})
