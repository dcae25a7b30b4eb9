import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'

const manager = 1

test('the till finds a card by the phone that its holder has now, also after two records of her were merged', async () => {
  const { ask, records } = askStudio()
  const { collection } = records
  const { id, customerId } = collection('memberCards').where({ storeId: 1 })[0]!
  const found = async (mobile: string) => {
    const { data } = await ask(manager, 'post /erpApi/sorvane/membership/getMemberByMobile', { mobile })
    return (data as { id: number; mobile: string }[]).find((card) => card.id === id)
  }
  const holder = collection('customers').find(customerId)!
  collection('customers').patch(holder.id, { mobile: '13900007777' })
  expect(await found('13900007777')).toMatchObject({ mobile: holder.mobile })

  collection('customers').patch(holder.id, { mobile: holder.mobile })
  const main = collection('customers')
    .where({ storeId: 1 })
    .find((one) => one.id !== holder.id && collection('orders').where({ customerId: one.id }).length)!
  const merged = { ...main, customerId: main.id, mergeCustomerIdList: [holder.id] }
  expect(await ask(manager, 'post /crmApi/customer/merge/save', merged)).toMatchObject({ code: 1 })
  expect(await found(main.mobile)).toMatchObject({ mobile: main.mobile })
})
