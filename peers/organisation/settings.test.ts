import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { heldBy } from '../common/organisation/rights'
import { settingsOf } from '../common/organisation/storeSettings'
import { subjectRoots } from '../finance/categories'

const manager = 1
const reception = 2
const accountant = 21

function open() {
  const studio = askStudio()
  const { collection } = studio.records
  const entry = (declaredAs: string) => collection('menuEntries').where({ declaredAs })[0]!.id
  const held = (clerkId: number) => [...heldBy(studio.records, collection('clerks').find(clerkId)!)]
  return { ...studio, collection, entry, held }
}

test('the only manager can’t take from herself the pages by which rights are given', async () => {
  const { ask, collection, entry, held } = open()
  const { roleIds } = collection('clerks').find(manager)!
  const without = (clerkId: number, page: string) => held(clerkId).filter((id) => id !== entry(page))
  const untick = (page: string) =>
    ask(manager, 'post StoreClerk/setStoreClerkPermission', {
      id: manager,
      roleIds,
      permissionIdList: without(manager, page),
    })
  const untickInRole = (page: string) =>
    ask(manager, 'post role/update', { roleId: roleIds[0], name: '店长', permissionIds: without(manager, page) })
  for (const page of ['/role', '/administratorlist']) {
    expect((await untick(page)).msg).toContain('没有其他人能使用')
    expect((await untickInRole(page)).msg).toContain('没有其他人能使用')
    expect(held(manager)).toContain(entry(page))
  }
  collection('clerks').patch(4, { roleIds })
  expect((await untick('/role')).code).toBe(1)
})

test.each([
  ['the reception', reception],
  ['whoever reads the money', accountant],
])('%s takes nothing from a manager, whatever pages of the staff are open to them', async (_, user) => {
  const { ask, collection, entry, held } = open()
  const { granted } = collection('clerks').find(user)!
  const buttons = ['auth', 'edit', 'delete'].map((button) => entry(`/administratorlist#${button}`))
  const pages = [...buttons, ...['/administratorlist', '/role', '/role#edit'].map(entry)]
  collection('clerks').patch(user, { granted: [...granted, ...pages] })
  collection('clerks').patch(4, { roleIds: [1] }) // the store has another one left
  const person = collection('clerks').find(manager)!
  const before = held(manager)
  const { roleIds, name, account } = person
  const requests: [string, object?][] = [
    ['post StoreClerk/setStoreClerkPermission', { id: manager, roleIds, permissionIdList: [] }],
    ['post StoreClerk/setStoreClerkPermission', { id: manager, roleIds: [4], permissionIdList: before }],
    ['post StoreClerk/setStoreClerkPermission', { id: user, roleIds: [1], permissionIdList: before }],
    ['post StoreClerk/dictClerk', { userId: manager, name, account, password: 'mine' }],
    ['post role/update', { roleId: 1, name: '店长', permissionIds: [] }],
    [`delete StoreClerk/delete/${manager}/1`],
  ]
  for (const [request, body] of requests) expect([request, (await ask(user, request, body)).code]).toEqual([request, 0])
  expect([collection('clerks').find(manager), held(manager)]).toEqual([person, before])
})

test('a new order names its channel and its developer where the store wants that, and stands in the log', async () => {
  const { ask, records, collection } = open()
  const [type] = collection('serviceTypes').where({ storeId: 1, serviceType: 4, status: 1 })
  settingsOf(records, 1)
  collection('storeSettings').patch(1, { channelRequired: 1, developerRequired: 1 })
  const insert = (channelId?: number, orderDevelopId: object[] = []) =>
    ask(manager, 'post /erpApi/sorvane/erpOrder/insertOrder', {
      order: { storeId: 1, serviceTypeId: type!.id, orderClerks: [{ clerkId: manager }], orderDevelopId },
      storeCustomer: { name: '新客人', mobile: '13612345670', channelId },
      orderGrowScenics: [{ growNum: 1, orderScenics: [{}] }],
      orderGrowServices: [{ growNum: 1, orderServices: [{ productName: '相框', productPrice: 10, productNum: 1 }] }],
    })
  const channelId = collection('channels')
    .where({ storeId: 1 })
    .find(({ parentId }) => parentId)!.id
  expect((await insert()).msg).toBe('请选择来源渠道')
  expect((await insert(channelId)).msg).toBe('请选择开发人')
  expect((await insert(channelId, [{ clerkId: reception }])).msg).toBe('开单成功')
  expect(collection('operationLog').where({ actionId: 71 }).at(-1)).toMatchObject({ customerName: '新客人' })
})

test('who pays other income becomes a customer where the store wants that', async () => {
  const { ask, records, collection } = open()
  settingsOf(records, 1)
  const { id: categoryId2 } = collection('flowCategories').where({ storeId: 1, parentId: subjectRoots.income })[0]!
  for (const [otherPaymentInCrm, mobile] of [
    [0, '13612345671'],
    [1, '13612345672'],
    [1, '0912345672'],
  ] as const) {
    collection('storeSettings').patch(1, { otherPaymentInCrm })
    const income = {
      customerName: '租场地的人',
      mobile,
      receivables: 100,
      received: 0,
      categoryId2,
      payMethodId: '1001',
    }
    await ask(manager, 'post /erpApi/sorvane/guest/payment/otherPayment', income)
    expect(collection('customers').where({ mobile })).toHaveLength(otherPaymentInCrm)
  }
})

test('a package is sold under its deleted type, an old order keeps the name of its service type', async () => {
  const { ask, collection } = open()
  const [sold] = collection('packages').where({ storeId: 1, status: 1 })
  for (const id of sold!.seryTypeIds) await ask(manager, 'post /erpApi/product/sery/deleteSeryType', { id })
  const { data } = await ask(manager, 'post /erpApi/product/sery/seryTypeWithList', {})
  expect(JSON.stringify(data)).toContain(sold!.seryName)

  const [order] = collection('orders').where({ storeId: 1 })
  const { id: serviceId, serviceName } = collection('serviceTypes').find(order!.serviceTypeId)!
  expect((await ask(manager, 'post /storeApi/serviceType/delete', { serviceId })).code).toBe(1)
  const offered = await ask(manager, 'get /storeApi/serviceType/findList')
  expect(JSON.stringify(offered.data)).not.toContain(`"${serviceName}"`)
  const shown = await ask(manager, 'post /erpApi/sorvane/erpOrder/getOrderInfo', { orderId: order!.id })
  expect(JSON.stringify(shown.data)).toContain(serviceName)
})

test.each([
  ['/onlineCourseList', 'get /openPlatform/universityApi/course/category?type=A'],
  ['/evaluation', 'post /erpApi/evaluate/list'],
])('whoever has only the page %s can read it', async (page, request) => {
  const { ask, collection, entry } = open()
  collection('clerks').patch(reception, { roleIds: [], granted: [entry(page)], withheld: [] })
  expect((await ask(reception, request, request.startsWith('post') ? {} : undefined)).msg).not.toContain('没有权限')
})
