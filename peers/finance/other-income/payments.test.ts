import { expect, test } from 'vitest'
import { cardMethodId } from '../../../facts/codes'
import { flowStatus } from '../../../facts/money'
import { askStudio } from '../../../test/askStudio'
import { cardBalance, otherBalance } from '../../common/payments/balances'
import { subjectRoots } from '../categories'

const manager = 1

function open() {
  const { records, ask } = askStudio()
  const { collection } = records
  const subjects = collection('flowCategories')
  const subjectOf = (root: number) => ({ categoryId2: subjects.where({ storeId: 1, parentId: root })[0]!.id })
  const call = async (path: string, fields: object = {}) =>
    ask(manager, `post /erpApi/sorvane/guest/payment/${path}`, fields)
  const card = collection('memberCards').where({ storeId: 1 })[2]!
  const usual = { payMethodId: '1001', ...subjectOf(subjectRoots.income) }
  return {
    collection,
    ask,
    call,
    cash: usual,
    card: { ...usual, payMethodId: cardMethodId, memberId: card.id },
    left: () => cardBalance(records, card.id).balance,
    expense: { type: '2', payMethodId: '1001', customerId: manager, ...subjectOf(subjectRoots.expense) },
    /** Owed 100, of which so much is paid at once. */
    async enter(received: number) {
      const reply = await call('otherPayment', { ...usual, receivables: 100, received, customerName: '周敏' })
      expect(reply).toMatchObject({ code: 1 })
      return collection('otherOrders').find(reply.data)!
    },
    balance: (id: number) => otherBalance(records, collection('otherOrders').find(id)!),
  }
}

test('an income is paid in parts, by card too, and what was given back is not owed again', async () => {
  const { ask, call, cash, card, enter, balance, left, collection } = open()
  const before = left()
  const { id: otherOrderId } = await enter(40)
  expect(await call('otherPayment', { ...cash, otherOrderId, received: 60.01 })).toMatchObject({
    msg: '收款金额不能大于欠款金额',
  })
  await call('otherPayment', { ...card, otherOrderId, received: 60 })
  expect([balance(otherOrderId), left()]).toMatchObject([{ received: 100, arrears: 0, byCard: 60 }, before - 60])

  expect(await call('otherRefund', { ...cash, otherOrderId, received: 40.01 })).toMatchObject({
    msg: '会员卡支付的部分只能退回会员卡',
  })
  await call('otherRefund', { ...card, otherOrderId, received: 50 })
  expect([balance(otherOrderId), left()]).toMatchObject([{ arrears: 0, refunded: 50, refundable: 50 }, before - 10])
  expect(await call(`delOtherOrder/${otherOrderId}`)).toMatchObject({ msg: '该收款已有退款，不能删除' })

  const refund = collection('flows').where({ otherOrderId, status: flowStatus.otherRefund })[0]!
  await ask(manager, `get /erpApi/sorvane/guest/payment/refund/cancel/${refund.id}`)
  expect(await call(`delOtherOrder/${otherOrderId}`)).toMatchObject({ code: 1 })
  expect([collection('flows').where({ otherOrderId }), left()]).toEqual([[], before])
})

test('nothing is written of an entry that is refused', async () => {
  const { call, cash, expense, collection } = open()
  const count = () => [collection('otherOrders').all().length, collection('flows').all().length]
  const before = count()
  const entry = { ...cash, receivables: 100, received: 50, customerName: '周敏' }
  const refused = [
    { ...entry, received: 101 },
    { ...entry, categoryId2: expense.categoryId2 },
    { ...entry, payMethodId: '' },
    { ...entry, paymentTime: '2020-01-01 10:00:00' },
    { ...entry, receivables: '', received: '' },
    { ...expense, received: 50, payMethodId: cardMethodId },
    { ...expense, received: 50, customerId: '' },
  ]
  for (const fields of refused) expect(await call('otherPayment', fields)).toMatchObject({ code: 0 })
  expect(count()).toEqual(before)
})

test('an expense is corrected, listed with who took the money, and deleted', async () => {
  const { call, expense } = open()
  const { data: id } = await call('otherPayment', { ...expense, received: 80, imgUrl: 'a;b' })
  await call('otherPaymentEdit', { ...expense, id, received: 75.5, imgUrl: 'a;b' })
  const listed = async () =>
    ((await call('getOtherPaymentList', { storeId: 1, pageSize: 99 })).data as { page: { content: object[] } }).page
      .content
  expect(await listed()).toContainEqual(
    expect.objectContaining({ id, received: 75.5, customerId: manager, imgUrl: 'a;b', categoryName: '其他支出' }),
  )
  await call('deleteOtherPayment', { id })
  expect(await listed()).not.toContainEqual(expect.objectContaining({ id }))
})

test('a subject keeps its place in its tree, and money keeps the name of one that is gone', async () => {
  const { call, collection, cash, enter } = open()
  const subjects = collection('flowCategories')
  const { id: income } = await enter(10)
  const named = (categoryName: string) => subjects.where({ storeId: 1, categoryName })[0]
  await call('addCategory', { parentId: subjectRoots.income, categoryName: '赔偿', type: 1 })
  const second = named('赔偿')!
  await call('addCategory', { parentId: second.id, categoryName: '礼服赔偿' })
  const third = named('礼服赔偿')!
  const faults = [
    ['addCategory', { parentId: third.id, categoryName: '再下一级' }, '最多添加三级类目!'],
    ['addCategory', { parentId: second.id, categoryName: '赔偿' }, '科目表名称不能相同!'],
    ['updateCategory', { id: subjectRoots.income, categoryName: '收入' }, '该科目不存在或已删除'],
    ['updateCategory', { id: third.id, categoryName: '礼服', parentId: third.id }, '该科目不能移到所选类目下'],
    ['deleteCategory', { id: second.id }, '请先删除该类别下的子分类后再来删除此类别!'],
  ] as const
  for (const [path, fields, msg] of faults) expect(await call(path, fields)).toMatchObject({ code: 0, msg })

  await call('otherPayment', {
    ...cash,
    otherOrderId: income,
    received: 5,
    categoryId2: second.id,
    categoryId3: third.id,
  })
  await call('deleteCategory', { id: third.id })
  await call('deleteCategory', { id: second.id })
  const flow = collection('flows').where({ otherOrderId: income }).at(-1)!
  await call('otherPaymentEdit', { ...flow, received: 4 })
  expect(collection('flows').find(flow.id)).toMatchObject({ received: 4, categoryName3: '礼服赔偿' })
})

test('whoever may not read phones reads none of another income, nor on its voucher', async () => {
  const { collection, call, enter } = open()
  const { id: otherOrderId } = await enter(40)
  const mobile = '13900001111'
  collection('otherOrders').patch(otherOrderId, { mobile })
  collection('clerks').patch(manager, { isRead: 0 })
  const ids = collection('flows')
    .where({ otherOrderId })
    .map(({ id }) => id)
  const requests = {
    otherOrderList: { queryText: mobile },
    getOtherEnterList: { otherOrderId },
    smallTriptych: { ids },
  }
  for (const [path, body] of Object.entries(requests)) {
    const answer = JSON.stringify(await call(path, body))
    expect([path, answer.includes('139****1111'), answer.includes(mobile)]).toEqual([path, true, false])
  }
})
