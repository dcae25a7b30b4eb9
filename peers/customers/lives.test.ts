import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { addRound, openOrder } from '../common/orders/openOrder'
import { leadLines } from '../figures/leads'
import { dayAfter } from '../kernel/days'
import { colleague } from './demoPeople'
import { remindOfFollowUps } from './remind'
import { customersNow, withStatus } from './withStatus'

const [manager, reception, neighbour] = [1, 2, 22]
const crm = (path: string) => `post /crmApi/customer/${path}`
const erp = (path: string) => `post /erpApi/sorvane/${path}`

function open() {
  const studio = askStudio()
  const { collection } = studio.records
  const status = (id: number) => withStatus(studio.records, collection('customers').find(id)!).firstStatusCode
  const [first, second] = customersNow(studio.records).filter(
    (one) => one.storeId === 1 && one.firstStatusCode === 'FOLLOW' && !one.seasTime && one.netSalesId === reception,
  )
  const [type] = collection('serviceTypes').where({ storeId: 1, status: 1 })
  function order(customerId: number, storeId = 1) {
    const opened = openOrder(studio.records, { storeId, customerId, serviceTypeId: type!.id })
    return { ...opened, round: addRound(studio.records, opened, 1) }
  }
  const toldTo = (clerkId: number) =>
    collection('reminders')
      .where({ clerkId })
      .map(({ remindContent }) => remindContent)
  return { ...studio, collection, status, first: first!, second: second!, order, toldTo }
}

test('a customer has ordered as long as an order of hers lives, whatever took it away or brought it back', async () => {
  const { ask, collection, status, first, second, order } = open()
  collection('customers').patch(second.id, { firstStatusCode: 'USELESS', validStatus: 3, uselessReason: '空号错号' })
  const { id: orderId, round } = order(first.id)
  expect(status(first.id)).toBe('ORDER')

  await ask(manager, `delete /erpApi/sorvane/erpOrder/del/${orderId}/1`)
  expect(status(first.id)).toBe('FOLLOW')
  await ask(manager, erp('erpOrder/recoverDeleteOrder'), { id: round.id })
  expect(status(first.id)).toBe('ORDER')
  await ask(manager, erp('erpOrder/chargeBackOrder'), { orderId, growNum: 1, chargeBackReason: '不拍了' })
  expect(status(first.id)).toBe('FOLLOW')
  await ask(manager, erp('erpOrder/recoverDeleteOrder'), { id: round.id })

  const { name, mobile } = second
  const storeCustomer = { customerId: second.id, name, mobile }
  const changed = await ask(manager, erp('erpOrder/updateCustomerInfo'), { order: { orderId }, storeCustomer })
  expect([changed.code, status(first.id), status(second.id)]).toEqual([1, 'FOLLOW', 'ORDER'])
  const { data } = await ask(manager, `get /crmApi/customer/detail/${second.id}`)
  expect(data).toMatchObject({ validStatus: 1, uselessReason: '' })
  await ask(manager, `delete /erpApi/sorvane/erpOrder/del/${orderId}/1`)
  expect(status(second.id)).toBe('USELESS')
})

test('a customer who moved belongs to nobody of her first store, which still knows her by her order', async () => {
  const { ask, records, collection, first, order } = open()
  const { id, mobile } = first
  order(id)
  const salesman = colleague(records, 2, '门市').clerkId
  const move = { storeId: 2, isCompletelyTransfer: '1', transferId: salesman, allotType: '3' }
  expect((await ask(manager, crm('orderedTransfer'), { customerIdList: [id], ...move })).code).toBe(1)
  const channels = leadLines(records, new Set([2])).find(({ customer }) => customer.id === id)!
  expect([undefined, 2]).toContain(channels.channel?.storeId)

  const found = await ask(manager, erp('erpOrder/findByPhone'), { queryParams: mobile })
  expect(found.data).toMatchObject({ content: [{ customerId: id }] })
  const lead = { ...first, customerId: undefined, budget: '' }
  expect((await ask(manager, crm('save'), lead)).msg).toContain('已存在')
  const back = {
    storeId: 1,
    isCompletelyTransfer: '1',
    transferId: colleague(records, 1, '门市').clerkId,
    allotType: '3',
  }
  expect(await ask(neighbour, crm('orderedTransfer'), { customerIdList: [id], ...back })).toMatchObject({ code: 1 })
  expect(collection('customers').where({ mobile })).toMatchObject([{ id, storeId: 1 }])
})

test('转回邀约 stays in the store to which the customer has moved', async () => {
  const { ask, records, collection, first } = open()
  const { id } = first
  const salesman = colleague(records, 2, '门市').clerkId
  const move = { storeId: 2, isCompletelyTransfer: '1', transferId: salesman, allotType: '3' }
  collection('customers').patch(id, { stage: 3 })
  await ask(manager, crm('transfer'), { customerIdList: [id], ...move })
  const step = { customerId: id, operator: 3, operationType: '5', remark: '改天再说' }
  expect(await ask(salesman, crm('operation'), step)).toMatchObject({ code: 1 })
  const { storeId, netSalesId, stage } = collection('customers').find(id)!
  expect([storeId, stage]).toEqual([2, 2])
  expect(netSalesId === 0 || collection('clerks').find(netSalesId)!.storeId === 2).toBe(true)
})

test('who leaves leaves customers that wait for somebody, are found by the name and remembered by managers', async () => {
  const { ask, records, collection, status, first, toldTo } = open()
  const { name, account, storeId } = collection('clerks').find(reception)!
  collection('customers').patch(first.id, { followTime: `${dayAfter(-1)} 10:00:00`, remindedOf: '' })
  const [channel] = collection('channels').where({ id: first.channelId })
  collection('channels').patch(channel!.id, { exploiterId: reception })

  expect((await ask(manager, `delete StoreClerk/delete/${reception}/${storeId}`)).code).toBe(1)
  expect(toldTo(manager).at(-1)).toContain(`${name}已离开，留下`)
  expect(status(first.id)).toBe('ALLOT')
  const { data } = await ask(manager, 'get /crmApi/customer/searchParams')
  expect((data as { netSalesList: object[] }).netSalesList).toContainEqual({
    clerkId: reception,
    clerkName: `${name}（已离开）`,
  })
  remindOfFollowUps(records)
  expect(toldTo(manager).some((text) => text.includes(`“${first.name}”已逾期`))).toBe(true)

  const lead = { name: '新来的', mobile: '13612345678', channelId: channel!.id, shotType: first.shotType }
  await ask(manager, crm('save'), lead)
  expect(collection('customers').where({ mobile: lead.mobile })).toMatchObject([{ exploiterId: manager }])

  const person = { name, account, password: 'again', storeId, roleIds: collection('clerks').find(reception)!.roleIds }
  expect(await ask(manager, 'post StoreClerk/save', person)).toMatchObject({ data: { id: reception } })
  expect(status(first.id)).toBe('FOLLOW')
  await ask(manager, `delete StoreClerk/delete/${reception}/${storeId}`)
  const stranger = await ask(manager, 'post StoreClerk/save', { ...person, name: '同号的别人' })
  expect(stranger.data).not.toMatchObject({ id: reception })
})

test('whoever buys a member card has somebody who looks after them', async () => {
  const { ask, collection, status, first } = open()
  collection('customers').patch(first.id, { netSalesId: 0, seasTime: `${dayAfter(-1)} 10:00:00` })
  for (const { name, mobile } of [first, { name: '新会员', mobile: '13612345679' }]) {
    const { data } = await ask(reception, 'get /erpApi/sorvane/membership/createNumber')
    const card = { cardNumber: (data as { code: string }).code, name, mobile, totalAmount: 0 }
    expect(await ask(reception, erp('membership/add'), card)).toMatchObject({ code: 1 })
    const [customer] = collection('customers').where({ mobile })
    expect([customer!.seasTime, customer!.netSalesId, status(customer!.id)]).toEqual(['', reception, 'FOLLOW'])
  }
})

test('a referrer who is merged or deleted leaves nobody pointing nowhere', async () => {
  const { ask, collection, first, second } = open()
  const [referred] = collection('customers').where({ storeId: 2 })
  collection('customers').patch(referred!.id, { promoterId: first.id })
  const merged = { ...second, customerId: second.id, mergeCustomerIdList: [first.id] }
  const mistyped = { ...merged, spousePhone: '1381234' }
  expect((await ask(manager, crm('merge/save'), mistyped)).msg).toBe('请输入正确的手机号')
  expect(await ask(manager, crm('merge/save'), merged)).toMatchObject({ code: 1 })
  expect(collection('customers').find(referred!.id)!.promoterId).toBe(second.id)
  expect(await ask(manager, crm('delete'), { customerIdList: [second.id] })).toMatchObject({ code: 1 })
  expect(collection('customers').find(referred!.id)!.promoterId).toBeUndefined()
})
