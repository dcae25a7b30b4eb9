import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { addRound, openOrder } from '../common/orders/openOrder'
import { customersNow } from '../customers/withStatus'
import { dayAfter } from '../kernel/days'
import { channelCosts, leadLines, leadSums, reasonsIn } from './leads'
import { cyclesOf } from './query'

const manager = 1
const stores = new Set([1])

test('each step of a customer counts once, when it is taken; what no longer holds counts no more', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  collection('crmSetups').save({ ...collection('crmSetups').find(1), id: 1, kzwxsh: 0 } as never)
  const lead = collection('customers')
    .where({ storeId: 1, firstStatusCode: 'FOLLOW', stage: 2 })
    .find(({ createTime }) => createTime < dayAfter(-2))!
  const { now, before } = cyclesOf({ timeType: '1' })
  const sums = () => leadSums(leadLines(records, stores), now)
  async function step(body: object) {
    const had = sums()
    const reply = await ask(manager, 'post /crmApi/customer/operation', { customerId: lead.id, remark: '好', ...body })
    expect(reply).toMatchObject({ code: 1 })
    const has = sums()
    const names = Object.keys(had) as (keyof typeof had)[]
    return Object.fromEntries(
      names.filter((name) => had[name] !== has[name]).map((name) => [name, has[name] - had[name]]),
    )
  }

  const useless = { operator: 2, operationType: '1', uselessReason: '档期不合适' }
  expect(await step({ ...useless, uselessType: 2 })).toEqual({ lossCustomerNum: 1 })
  expect(await step({ operator: 5, operationType: '1' })).toEqual({ lossCustomerNum: -1 })
  expect(await step({ operator: 2, operationType: '3', appointmentTime: `${dayAfter(0)} 23:00` })).toEqual({
    appointmentCustomerNum: 1,
  })
  const undecided = { operator: 6, operationType: '4', wdType: '1', uncertainCause: '还在比较价格' }
  expect(await step(undecided)).toEqual({ arrivalCustomerNum: 1, uncertainCustomerNum: 1 })
  const line = leadLines(records, stores).find(({ customer }) => customer.id === lead.id)!
  expect(reasonsIn(now, line)).toMatchObject([{ kind: 'undecided', name: '还在比较价格', clerkId: manager }])
  expect(reasonsIn(before, line)).toEqual([])
})

test('an order counts in the store that opened it, its customer in their own', () => {
  const { records } = askStudio()
  const { now } = cyclesOf({ timeType: '1' })
  const sums = () => [1, 2].map((storeId) => leadSums(leadLines(records, new Set([storeId])), now))
  const before = sums()
  const guest = customersNow(records).find((one) => one.storeId === 1 && one.firstStatusCode === 'ORDER')
  const [type] = records.collection('serviceTypes').where({ storeId: 2 })
  const order = openOrder(records, { storeId: 2, customerId: guest!.id, serviceTypeId: type!.id })
  addRound(records, order, 1)
  const { orderNum, orderCustomerNum, ...others } = before[1]!
  expect(sums()).toEqual([before[0], { ...others, orderNum: orderNum + 1, orderCustomerNum: orderCustomerNum + 1 }])
})

test('the fees of a period are those of its days', () => {
  const { records } = askStudio()
  const [fee] = records.collection('channelFees').where({ storeId: 1, day: dayAfter(0) })
  const { now } = cyclesOf({ timeType: '1' })
  expect(channelCosts(records, stores, now).get(fee!.channelId)).toBe(Math.round(fee!.amount * 100))
})

test.each([
  [{ timeType: '4' }, `${Number(dayAfter(0).slice(0, 4)) - 1}-01-01 00:00:00`],
  [{ timeType: 0, startTime: '2026-03-01 00:00:00', endTime: '2026-04-01 00:00:00' }, '2026-01-29 00:00:00'],
])('%j is compared with a period that begins %s', (query, from) => {
  const { now, before } = cyclesOf(query)
  expect(before.from).toBe(from)
  expect(before.until < now.from).toBe(true)
  expect(now.until.endsWith('23:59:59')).toBe(true)
})
