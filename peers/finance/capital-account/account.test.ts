import { expect, test } from 'vitest'
import { askStudio } from '@test/askStudio'
import { flowStatus } from '../../../facts/money'
import type { Flow } from '../../common/payments/records'
import { momentText } from '../../kernel/moments'
import { addFlow } from '../../payments/addFlow'
import { accountFigures } from './account'

const long = '2020-01-01 10:00:00'
const online = { payMethodId: '1002', paymentTime: long }

test.each<[string, Partial<Flow>, { totalFee?: number; balanceFee?: number; settleFee?: number }]>([
  [
    'a payment is settled the next day',
    { ...online, paymentTime: momentText() },
    { totalFee: 123.45, settleFee: 123.45 },
  ],
  ['then it can be withdrawn', online, { totalFee: 123.45, balanceFee: 123.45 }],
  [
    'a refund goes out at once',
    { ...online, status: flowStatus.earlyRefund },
    { totalFee: -123.45, balanceFee: -123.45 },
  ],
  ['a refund that was voided moves nothing', { ...online, status: flowStatus.earlyRefund, cancelStatus: 1 }, {}],
  ['a deposit is there', { ...online, status: flowStatus.deposit }, { totalFee: 123.45, balanceFee: 123.45 }],
  ['until it is over', { ...online, status: flowStatus.deposit, closedTime: long }, {}],
  ['cash is never there', { ...online, payMethodId: '1001' }, {}],
])('%s', (_, fields, moved) => {
  const { records } = askStudio()
  const before = accountFigures(records, 1)
  addFlow(records, {
    storeId: 1,
    customerId: 1,
    status: flowStatus.whole,
    collectionTypeId: 7,
    received: 123.45,
    ...fields,
  })
  const after = accountFigures(records, 1)
  for (const name of ['totalFee', 'balanceFee', 'settleFee', 'freezeFee'] as const) {
    expect(after[name] - before[name], name).toBeCloseTo((moved as Partial<typeof after>)[name] ?? 0)
  }
})

test('a payment that goes back on the same day leaves the account as it was', () => {
  const { records } = askStudio()
  const before = accountFigures(records, 1)
  const { id: orderId, customerId } = records.collection('orders').where({ storeId: 1 })[0]!
  const paid = { ...online, paymentTime: momentText(), storeId: 1, orderId, customerId, received: 49.01 }
  const { id: flowId } = addFlow(records, { ...paid, status: flowStatus.late, collectionTypeId: 3 })
  const returned = [{ flowId, itemId: 0, received: 49.01 }]
  addFlow(records, { ...paid, status: flowStatus.lateRefund, collectionTypeId: 18, returned })
  expect(accountFigures(records, 1)).toEqual(before)
})

test('a store withdraws its own money with a code from its own phone, and decides on nothing', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const accountant = collection('clerks').where({ name: '谢安然' })[0]!
  const { telephone } = collection('stores').find(1)!
  const account = (storeId: number) => collection('payoutAccounts').where({ storeId })[0]!.id
  const code = (phone: string) =>
    collection('textCodes').insert({ phone, code: '111111', expires: Date.now() + 60_000, misses: 0 })
  const withdraw = (fields: object) =>
    ask(accountant.id, 'post cash/cashWithdrawal', {
      cashAmount: '50',
      cashAccountId: account(1),
      smsCode: '111111',
      phone: accountant.account,
      ...fields,
    })

  code(accountant.account)
  expect(await withdraw({})).toMatchObject({ msg: '验证码错误或已过期' })
  code(telephone)
  expect(await withdraw({ cashAccountId: account(2) })).toMatchObject({ msg: '请选择提现账户' })
  addFlow(records, {
    ...online,
    storeId: 1,
    customerId: 1,
    status: flowStatus.earlyRefund,
    collectionTypeId: 17,
    received: accountFigures(records, 1).balanceFee - 49.99,
  })
  expect(await withdraw({})).toMatchObject({ msg: '输入金额不能大于账户余额' })
  expect(await withdraw({ cashAmount: '49.99' })).toMatchObject({ code: 1 })
  expect(accountFigures(records, 1).balanceFee).toBe(0)

  const { id } = collection('withdrawals').where({ cashAmount: 49.99 })[0]!
  expect(await ask(accountant.id, `get cash/verify?status=1&cashId=${id}`)).not.toMatchObject({ code: 1 })
  expect(collection('withdrawals').find(id)).toMatchObject({ cashStatus: 0 })
  expect(await ask(accountant.id, 'get /erpApi/sorvane/capital/getCashCaptital?storeId=2')).not.toMatchObject({
    code: 1,
  })
})
