import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import type { Customer, StoredCustomer } from '../common/customers/customer'
import { dayAfter } from '../kernel/days'
import { asStored, storedSetupOf, type CrmSetup } from './crmSetup'
import { colleague } from './demoPeople'
import { remindOfFollowUps } from './remind'
import { withStatus } from './withStatus'

const [manager, reception] = [1, 2]

function arrange(fields: Partial<StoredCustomer> = {}, setup: Partial<CrmSetup> = {}) {
  const { records, ask } = askStudio()
  const customers = records.collection('customers')
  records.collection('crmSetups').save({ ...storedSetupOf(records, 1), ...asStored(setup) })
  const { id: customerId } = customers.patch(1, {
    exploiterId: reception,
    netSalesId: reception,
    budget: 900,
    ...fields,
  })!
  const reminded = records.collection('reminders').all().length
  return {
    records,
    customer: () => withStatus(records, customers.find(customerId)!),
    send: (clerkId: number, path: string, body: object) =>
      ask(clerkId, `post /crmApi/customer/${path}`, { customerId, ...body }),
    news: () =>
      records
        .collection('reminders')
        .all()
        .slice(reminded)
        .filter((one) => one.customerId === customerId),
  }
}

const useless = { operator: 2, operationType: '1', uselessType: 2, uselessReason: '档期不合适', remark: '已确认' }
const putOff = { operator: 2, operationType: '2', followTime: dayAfter(9) }

test.each<[string, Partial<StoredCustomer>, Partial<CrmSetup>, object, Partial<Customer>]>([
  [
    'a booking goes to the store',
    {},
    {},
    { operator: 2, operationType: '3', appointmentTime: '2031-5-1 10:00' },
    { firstStatusCode: 'RESERVED', stage: 3, appointmentTime: '2031-05-01 10:00:00' },
  ],
  [
    'a visit keeps the first one',
    { firstStatusCode: 'RESERVED', stage: 3, firstArrivalTime: '2020-01-01 10:00:00' },
    {},
    { operator: 6, isArrival: '1' },
    { firstStatusCode: 'ARRIVAL', firstArrivalTime: '2020-01-01 10:00:00' },
  ],
  [
    'a visit noted by mistake is taken back',
    {
      firstStatusCode: 'ARRIVAL',
      stage: 3,
      appointmentTime: '2031-05-01 10:00:00',
      arrivalTime: '2031-05-01 10:00:00',
      firstArrivalTime: '2031-05-01 10:00:00',
    },
    {},
    { operator: 7, isArrival: '0' },
    { firstStatusCode: 'RESERVED', arrivalTime: '', firstArrivalTime: '' },
  ],
  [
    'back to whoever invited',
    { stage: 3 },
    {},
    { operator: 3, operationType: '5', remark: '没到店' },
    { stage: 2, netSalesId: reception },
  ],
  ['useless without an audit', {}, { auditsUseless: false }, useless, { firstStatusCode: 'USELESS', validStatus: 3 }],
  [
    'a call put off',
    { followTime: `${dayAfter(2)} 10:00:00` },
    { auditsPostponing: true },
    putOff,
    { firstStatusCode: 'AUDIT' },
  ],
  [
    'the next call after a due one',
    { followTime: `${dayAfter(-1)} 10:00:00` },
    { auditsPostponing: true },
    putOff,
    { firstStatusCode: 'FOLLOW' },
  ],
  [
    'a reserved order under audit',
    { stage: 3 },
    { auditsReservedOrders: true },
    { operator: 3, operationType: '6' },
    { firstStatusCode: 'AUDIT' },
  ],
])('%s', async (_, fields, setup, step, expected) => {
  const { send, customer } = arrange(fields, setup)
  expect(await send(reception, 'operation', step)).toMatchObject({ code: 1 })
  expect(customer()).toMatchObject(expected)
})

test('a stale step, a stranger’s step and an audit by anybody but a manager are refused', async () => {
  const { send, records, news } = arrange()
  const salesman = colleague(records, 1, '门市').clerkId
  expect((await send(salesman, 'operation', useless)).msg).toBe('该客资不由您跟进')
  await send(reception, 'operation', useless)
  expect((await send(manager, 'operation', putOff)).msg).toContain('状态刚被同事改变')

  const decision = { checkId: records.collection('audits').all().at(-1)!.id, checkStatus: '2', checkResult: '再打一次' }
  expect((await send(reception, 'check', decision)).code).toBe(0)
  expect((await send(manager, 'check', decision)).code).toBe(1)
  expect((await send(manager, 'check', decision)).msg).toBe('该审核已被处理或撤销')
  expect(news().at(-1)).toMatchObject({ clerkId: reception, remindType: '8' })
})

test('staff of another store take back what they have asked of the customer’s store, and decide nothing there', async () => {
  const { send, records, customer } = arrange()
  const { clerkId } = colleague(records, 2, '前台')
  const { id: head } = records.collection('clerks').where({ storeId: 2, isManager: 1 })[0]!
  records.collection('customers').patch(customer().id, { netSalesId: clerkId })
  expect(await send(clerkId, 'operation', useless)).toMatchObject({ code: 1 })
  const { id: checkId } = records.collection('audits').all().at(-1)!
  expect((await send(head, 'check', { checkId, checkStatus: '1' })).code).toBe(0)
  expect(await send(clerkId, 'cancelCheck', { checkId })).toMatchObject({ code: 1 })
  expect(customer().firstStatusCode).toBe('FOLLOW')
})

test('reminders follow the store’s switches, and an overdue call is told once', async () => {
  const { send, records, news } = arrange({ followTime: `${dayAfter(-1)} 10:00:00` }, { remindsOfRemarks: false })
  await send(manager, 'remark/save', { remarkContent: '尽快联系' })
  remindOfFollowUps(records)
  remindOfFollowUps(records)
  expect(news()).toMatchObject([{ clerkId: reception, remindType: '2' }])
})

test('a reminder from earlier shows no whole phone to whoever may not read phones any more', async () => {
  const { send, records, news } = arrange()
  await send(manager, 'remark/save', { remarkContent: '尽快联系' })
  const { mobile } = news()[0]!
  const read = async () => JSON.stringify(await send(reception, 'remind/list', { pageSize: 100 }))
  expect(await read()).toContain(mobile)
  records.collection('crmSetups').save({ ...storedSetupOf(records, 1), isMobileHidden: 1 })
  records.collection('clerks').patch(reception, { isRead: 0 })
  expect(await read()).not.toContain(mobile)
})
