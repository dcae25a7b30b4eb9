import { expect, test } from 'vitest'
import { flowStatus } from '../../facts/money'
import { askStudio } from '../../test/askStudio'
import { addFlow } from '../payments/addFlow'

test('the panel of a customer adds up all cards, and tells a deposit that became a payment once', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [first, second] = collection('memberCards').where({ storeId: 1, isDel: 0 })
  const { customerId } = first!
  collection('memberCards').patch(second!.id, { customerId })
  const read = async () => {
    const { data } = await ask(1, `get /crmApi/customer/member/Info/${customerId}`)
    return data as { memberCardInfo: { balance: number }; memberConsumeList: { content: string }[] }
  }
  const before = await read()
  const orderId = collection('orders').where({ storeId: 1 })[0]!.id
  const paid = { storeId: 1, customerId, orderId, memberId: second!.id, payMethodId: '1092', received: 10 }
  const closedTime = '2026-01-02 10:00:00'
  const deposit = addFlow(records, { ...paid, status: flowStatus.deposit, collectionTypeId: 10, closedTime })
  addFlow(records, { ...paid, status: flowStatus.earnest, collectionTypeId: 1, tradeId: deposit.id })
  const after = await read()
  expect(after.memberCardInfo.balance).toBe(before.memberCardInfo.balance - 10)
  expect(after.memberConsumeList).toHaveLength(before.memberConsumeList.length + 1)
})
