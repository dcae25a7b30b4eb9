import { expect, test } from 'vitest'
import { operatorDepartments } from '../../../facts/codes'
import { askStudio } from '../../../test/askStudio'
import { roleIds } from '../../common/organisation/defaultRoles'

const manager = 1
const operator = 3
const form = { city: '330100', address: '文三路 8 号', customerServerMobile: '400' }

test('a new store begins with a department and its lists: a leader’s joins the group, the operator’s founds one', async () => {
  const { records, ask } = askStudio()
  const added = async (who: number, storeName: string, more = {}) => {
    expect(await ask(who, 'post store/addStore', { ...form, storeName, ...more })).toMatchObject({ code: 1 })
    const [store] = records.collection('stores').where({ name: storeName })
    const lists = (['departments', 'channels', 'crmDicts'] as const).map(
      (kind) => records.collection(kind).where({ storeId: store!.id }).length > 0,
    )
    expect(lists).toEqual([true, true, true])
    return store!
  }
  const register = { manageName: '新店长', bossName: '投资人', storeType: 1, storeSerialNumber: 'N1' }
  expect(await added(manager, '分店', register)).toMatchObject({
    storeGroupId: 1,
    managerName: '周慧敏',
    bossName: '',
    storeType: 0,
    storeSerialNumber: '',
  })
  const franchise = await added(operator, '加盟店', register)
  expect(franchise).toMatchObject({ managerName: '新店长', bossName: '投资人', storeType: 1, storeSerialNumber: 'N1' })
  expect(records.collection('stores').where({ storeGroupId: franchise.storeGroupId })).toEqual([franchise])
  expect(await added(operator, '集团店', { ...register, storeGroupId: 1 })).toMatchObject({ storeGroupId: 1 })

  expect(await ask(operator, 'post store/checkStoreName', { storeName: '加盟店' })).toMatchObject({ code: 0 })
  const taken = await ask(operator, 'post store/addStore', { ...form, ...register, storeName: '加盟店' })
  expect(taken.msg).toContain('已存在')
})

test('a deleted store is in no list, its staff are signed out, and records still show its name', async () => {
  const { records, ask } = askStudio()
  const neighbour = records.collection('clerks').where({ storeId: 2, status: 1 })[0]!
  const names = async (who: number, request: string, body?: object) =>
    JSON.stringify((await ask(who, request, body)).data)
  const lists: [who: number, request: string, body?: object][] = [
    [manager, 'get store/getDravelStoreList/1'],
    [manager, 'get store/listByMasterStore'],
    [manager, 'get StoreClerk/getOrganizationByGroupId'],
    [manager, 'get StoreClerk/findAllStoreByClerkId/1'],
    [manager, 'post store/getCurrentStore', { storeId: 1 }],
    [manager, 'get moduleShare/list'],
    [operator, 'get store/listByMasterStore'],
    [operator, 'post store/listPage', { pageSize: 999 }],
  ]
  for (const list of lists) expect(await names(...list), list[1]).toContain('城西店')
  expect(await ask(neighbour.id, 'get store/info')).toMatchObject({ code: 1 })

  expect(await ask(manager, 'delete store/delete/2')).toMatchObject({ code: 0 })
  expect((await ask(operator, 'delete store/delete/222')).msg).toBe('平台的门店不能删除')
  expect(await ask(operator, 'delete store/delete/2')).toMatchObject({ code: 1 })
  for (const list of lists) expect(await names(...list), list[1]).not.toContain('城西店')
  expect(await ask(neighbour.id, 'get store/info')).toMatchObject({ code: -3 })
  expect(await ask(manager, 'post StoreClerk/list', { storeId: 2 })).toMatchObject({ code: 0 })
  expect(records.collection('stores').find(2)!.name).toBe('晨光婚纱摄影城西店')
})

test('a group’s account leads its stores; whoever led a store’s former group is out of it', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const account = { groupName: '江南集团', groupUserName: '陆总', accountName: 'jiangnan', accountPassword: 'x' }
  expect(await ask(manager, 'post storeGroup/save', account)).toMatchObject({ code: 0 })
  expect(await ask(operator, 'post storeGroup/save', account)).toMatchObject({ code: 1 })
  const { id: storeGroupId } = collection('storeGroups').where({ name: '江南集团' })[0]!
  const { data } = (await ask(manager, `get StoreClerk/switchBusiness?userId=${manager}&storeId=2`)) as {
    data: { erpToken: string }
  }
  expect(collection('sessions').where({ token: data.erpToken })).toHaveLength(1)

  for (const storeId of [2, 5179]) await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId })
  expect(collection('sessions').where({ token: data.erpToken })).toEqual([])
  expect(await ask(manager, 'get store/info')).toMatchObject({ code: 1 })
  const head = collection('clerks').where({ account: 'jiangnan' })[0]!
  expect((await ask(head.id, 'get store/listByMasterStore')).data).toMatchObject([{ id: 2 }, { id: 5179 }])

  const { id } = collection('storeGroups').find(storeGroupId)!
  await ask(operator, 'post storeGroup/save', { ...account, id, accountPassword: undefined, status: 0 })
  expect(await ask(head.id, 'get store/info')).toMatchObject({ code: -3 })
})

test('the head of a group stays with it, whichever of its stores leaves or closes', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const account = { groupName: '江南集团', groupUserName: '陆总', accountName: 'jiangnan', accountPassword: 'x' }
  await ask(operator, 'post storeGroup/save', account)
  const { id: storeGroupId } = collection('storeGroups').where({ name: '江南集团' })[0]!
  for (const storeId of [388, 499, 5179]) await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId })
  const head = collection('clerks').where({ account: 'jiangnan' })[0]!
  const storesOfHead = async () => (await ask(head.id, 'get store/listByMasterStore')).data
  expect(await storesOfHead()).toHaveLength(3)

  await ask(operator, 'post storeGroup/relate', { storeGroupId: 1, storeId: 388 })
  expect(collection('clerks').find(head.id)!.storeId).not.toBe(388)
  await ask(operator, 'delete store/delete/499')
  expect(collection('clerks').find(head.id)).toMatchObject({ storeId: 5179, isDel: 0 })
  await ask(operator, 'delete store/delete/5179')
  expect(collection('clerks').find(head.id)).toMatchObject({ isDel: 1 })

  // whoever takes the account meanwhile is nobody's head
  const stranger = collection('clerks').patch(manager, { account: 'jiangnan' })!
  const id = storeGroupId
  expect((await ask(operator, 'post storeGroup/save', { ...account, id })).msg).toBe('该账号已被使用')
  expect(collection('clerks').find(manager)).toEqual(stranger)
  collection('clerks').patch(manager, { account: '13800000001' })

  // the next store finds its head again
  await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId: 5762 })
  expect(collection('clerks').where({ account: 'jiangnan', isDel: 0 })).toMatchObject([{ storeId: 5762 }])
})

test('who has left a group, or changed the number, doesn’t come back as its head with the next store', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const account = { groupName: '江南集团', groupUserName: '陆总', accountName: 'jiangnan', accountPassword: 'x' }
  await ask(operator, 'post storeGroup/save', account)
  const { id: storeGroupId } = collection('storeGroups').where({ name: '江南集团' })[0]!
  await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId: 388 })
  const { id: userId, storeId } = collection('clerks').where({ account: 'jiangnan' })[0]!
  const edit = (form: object) => ask(operator, 'post StoreClerk/dictClerk', { userId, name: '陆总', ...form })
  const heads = () => collection('clerks').where({ name: '陆总', isDel: 0 })

  expect(await edit({ account: 'jiangnan' })).toMatchObject({ code: 1 })
  expect(await edit({ account: '13911112222', status: 0 })).toMatchObject({ code: 1 })
  await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId: 499 })
  expect(heads()).toMatchObject([{ id: userId, account: '13911112222' }])
  expect(collection('storeGroups').find(storeGroupId)).toMatchObject({ accountName: '13911112222', status: 0 })

  expect(await ask(operator, `delete StoreClerk/delete/${userId}/${storeId}`)).toMatchObject({ code: 1 })
  await ask(operator, 'post storeGroup/relate', { storeGroupId, storeId: 5179 })
  expect(heads()).toEqual([])
})

test('a department’s staff include those of the departments below it; a store’s tree is there for the operator', async () => {
  const { records, ask } = askStudio()
  const namesOf = async (request: string) =>
    ((await ask(operator, request)).data as { name: string }[]).map(({ name }) => name)
  const { sales, service } = operatorDepartments
  expect(await namesOf(`get StoreClerk/selectAll?departmentId=${sales}`)).toEqual([
    '齐越',
    '庄敏',
    '严浩',
    '柳青',
    '雷鸣',
  ])
  expect(await namesOf(`get StoreClerk/selectAll?departmentId=${service}`)).toContain('安然')
  expect(await namesOf('get StoreClerk/getOrganization/2')).toEqual(['门市部', '摄影部', '后期部'])
  expect(await ask(manager, 'get StoreClerk/getOrganization/222')).toMatchObject({ code: 0 })

  const [leader] = records.collection('clerks').where({ storeId: 5179 })
  expect(leader!.roleIds).toEqual([roleIds.店长])
  expect((await ask(leader!.id, 'get store/listByMasterStore')).data).toHaveLength(1)
})

test('whoever has only one of the operator’s pages finds the stores that it offers, and founds one in a group', async () => {
  const { records, ask } = askStudio()
  const store = { ...form, storeName: '集团新店', storeGroupId: 1 }
  const requests: [page: string, request: string, body: object][] = [
    ['/miniAppManagement', 'post store/listPage', {}],
    ['/groupAccounts', 'post store/listPage', {}],
    ['/groupAccounts', 'post store/checkStoreName', { storeName: store.storeName }],
    ['/groupAccounts', 'post store/addStore', store],
  ]
  for (const [page, request, body] of requests) {
    const others = records
      .collection('menuEntries')
      .all()
      .filter(({ url }) => url && url !== page)
    records.collection('clerks').patch(operator, { withheld: others.map(({ id }) => id) })
    expect(await ask(operator, request, body), `${page} ${request}`).toMatchObject({ code: 1 })
  }
})
