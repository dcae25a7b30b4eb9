import { describe, expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { areas } from '../../areas'
import { addDeclaredEntries } from '../../organisation/menu-entries/addDeclared'
import { foundEnterprise } from '../../shell/sign-in/enterprise'
import { holdersOf } from './access'
import { roleIds } from './defaultRoles'
import { posts } from './posts'
import { demoPassword, operatorStoreId } from './records'
import { entryNames } from './rights'
import { flagsOf, hidingRules } from './shownMenu'

const people = { manager: 1, reception: 2, operator: 3, photographer: 6, finance: 21, neighbour: 22, head: 59 }
const salesman = 4
/** The first store's own roles follow the default ones; nobody has the second. */
const ownRole = Math.max(...Object.values(roleIds)) + 1

function open() {
  const studio = askStudio()
  const { collection } = studio.records
  const stranger = foundEnterprise(
    studio.records,
    { name: '别家影楼', storeType: 0, phone: '1', address: '', logoUrl: '' },
    { name: '别家店长', account: '13900000009', passwordHash: '' },
  )
  const everybody = { ...people, stranger: stranger.id }
  return {
    ...studio,
    collection,
    ask: (who: keyof typeof everybody, request: string, body?: object) => studio.ask(everybody[who], request, body),
    askAs: studio.ask,
    entry: (declaredAs: string) => collection('menuEntries').where({ declaredAs })[0]!.id,
    flags: (clerkId: number) => flagsOf(studio.records, collection('clerks').find(clerkId)!),
  }
}
type Who = Parameters<ReturnType<typeof open>['ask']>[0]

const person = { name: '新人', account: '13700000001', password: 'x', storeId: 1, roleIds: [roleIds.门市] }
const edited = (userId: number, more = {}) => ({ userId, name: '改名', account: `137000001${userId + 10}`, ...more })
const storeForm = { id: 1, storeName: '新名字', city: '330100', address: '路', customerServerMobile: '1' }

const leaders: Who[] = ['manager', 'neighbour', 'operator', 'head']
const operators: Who[] = ['operator', 'head']
const readers: Who[] = [...leaders, 'reception', 'photographer', 'finance']

/** Requests that name records of the first store, and all who get them done. */
const table: [request: string, body: object | undefined, who: Who[]][] = [
  ['post StoreClerk/list', { storeId: 1 }, readers],
  ['get StoreClerk/getOrganizationByStoreId?storeId=1', undefined, readers],
  ['get StoreClerk/getOrganizationByDeptId?deptId=1', undefined, readers],
  ['get store/getDravelStoreList/1', undefined, readers],
  ['get department/findDepartmentList/1', undefined, readers],
  ['post role/roleList', { storeId: 1 }, readers],
  ['post store/getCurrentStore', { storeId: 2, type: '2' }, [...leaders, 'finance']],
  ['post group/findList', { storeId: 2 }, [...leaders, 'finance']],
  ['get introduction/findStoreIntroduction/2', undefined, leaders],
  ['post StoreClerk/list', { storeId: operatorStoreId }, operators],

  ['post storeClerk', { storeId: 1 }, leaders],
  ['post StoreClerk/findComment', { clerkId: salesman }, leaders],
  ['get StoreClerk/edit/4/1', undefined, leaders],
  ['post StoreClerk/save', person, leaders],
  ['post StoreClerk/save', { ...person, roleIds: [roleIds.平台运营] }, []],
  ['post StoreClerk/save', { ...person, storeId: operatorStoreId, roleIds: [roleIds.平台运营] }, operators],
  ['post StoreClerk/save', { ...person, storeId: operatorStoreId, roleIds: [roleIds.超级管理员] }, ['head']],
  ['post StoreClerk/dictClerk', edited(salesman, { password: 'mine' }), leaders],
  ['post StoreClerk/dictClerk', edited(people.head, { password: 'mine' }), ['head']],
  ['post StoreClerk/dictClerk', edited(people.manager, { status: 0 }), ['neighbour', ...operators]],
  ['delete StoreClerk/delete/4/1', undefined, leaders],
  ['delete storeClerk/1', undefined, ['neighbour', ...operators]],
  ['post StoreClerk/getStoreClerkPermission', { id: salesman }, leaders],
  ['post StoreClerk/setStoreClerkPermission', { id: people.reception, roleIds: [roleIds.店长] }, leaders],

  ['post department/save', { storeId: 1, departmentName: '新部门' }, leaders],
  ['post department/save', { id: 1, departmentName: '改名' }, leaders],
  ['post group/save', { id: 1, groupName: '改名' }, leaders],
  ['post group/addClerk', { groupId: 1, clerkIdList: [salesman] }, leaders],
  ['post group/addClerk', { groupId: 1, clerkIdList: [people.operator] }, []],
  ['delete group/del/1', undefined, leaders],

  ['post role/addRole', { name: '新角色' }, [...leaders, 'stranger']],
  ['post role/update', { roleId: ownRole, name: '改名' }, ['manager']],
  [`delete role/${ownRole + 1}`, undefined, ['manager']],
  ['post role/sync', { roleIds: [ownRole], storeIds: [3] }, ['manager']],
  ['post role/update', { roleId: roleIds.前台, name: '改名' }, operators],
  ['post role/update', { roleId: roleIds.超级管理员, name: '超级管理员' }, ['head']],
  ['get permission/findMenuList', undefined, operators],
  ['post permission', { name: '新菜单' }, operators],
  ['put permission/901', { name: '改名' }, operators],

  ['post store/update', storeForm, leaders],
  ['get store/updateOnline/1/0', undefined, leaders],
  ['post storedevice/list', { storeId: 1 }, leaders],
  ['post storedevice/update', { id: 1, remoteAccount: '1' }, leaders],
  ['post introduction/update', {}, ['manager']],
  ['post moduleShare/save', { id: 1, lines: [{ typeId: 0, storeId: 3 }] }, leaders],
]

test.each(table)('%s %j is done for those who may, and for nobody else', async (request, body, who) => {
  const done: Who[] = []
  for (const asker of [...readers, 'stranger' as const]) {
    const reply = await open().ask(asker, request, body)
    if (reply.code === 1) done.push(asker)
    else expect([reply.code, reply.data]).toEqual([0, null])
    expect(JSON.stringify(reply)).not.toContain('passwordHash')
  }
  expect(done.toSorted()).toEqual(who.toSorted())
})

test('every right that an endpoint needs is an entry of the tree', () => {
  const { records, collection } = open()
  const rights = collection('menuEntries')
    .all()
    .flatMap((entry) => entryNames(records, entry))
  const known = ['everybody', 'open', ...rights]
  const needed = areas
    .flatMap(({ endpoints = {} }) => Object.values(endpoints).flat())
    .flatMap(({ callers }) => callers)
  expect(needed.filter((right) => !known.includes(right))).toEqual([])
})

test('staff of another store of the group are no more than names to those who lead none', async () => {
  const staffOf = (storeId: number) => open().ask('reception', 'post StoreClerk/list', { storeId, pageSize: 1 })
  const { data } = await staffOf(2)
  expect(data).toMatchObject({ content: [{ name: '梁静怡' }] })
  expect(JSON.stringify(data)).not.toContain('138')
  // colleagues are chosen by phone and department, too
  const [colleague] = ((await staffOf(1)).data as { content: object[] }).content
  expect(colleague).toMatchObject({ account: '13800000001', departmentName: expect.any(String) as string })
  expect(colleague).not.toHaveProperty('roleIds')
  const storesFor = async (who: Who) => JSON.stringify(await open().ask(who, 'get store/getDravelStoreList/1'))
  expect(await storesFor('reception')).not.toContain('138')
  expect(await storesFor('finance')).toContain('138')
})

test('someone who may keep staff can neither make a manager, take over the account of one nor get the phones back', async () => {
  const { ask, collection, entry } = open()
  const granted = ['', '#save', '#edit', '#delete'].map((button) => entry(`/administratorlist${button}`))
  collection('clerks').patch(people.reception, { granted, isRead: 0 })
  const codeOf = async (request: string, body?: object) => (await ask('reception', request, body)).code
  expect([
    await codeOf('post StoreClerk/save', { ...person, roleIds: [roleIds.店长] }),
    await codeOf('post StoreClerk/save', { ...person, storeId: 2 }),
    await codeOf('post StoreClerk/dictClerk', edited(people.manager, { password: 'mine' })),
    await codeOf('post StoreClerk/dictClerk', edited(people.reception, { roleIds: [ownRole] })),
    await codeOf('post StoreClerk/dictClerk', edited(people.reception, { isRead: 1 })),
    await codeOf('delete storeClerk/1'),
    await codeOf('post StoreClerk/save', person),
  ]).toEqual([0, 0, 0, 0, 0, 0, 1])
})

describe('rights', () => {
  test('a change of a default role reaches its holders in that store only, and their exceptions last', async () => {
    const { ask, flags, entry } = open()
    const permissionIds = ['/productList', '/priceManage', '/priceManage#edit', '/priceManage#delete'].map(entry)
    await ask('manager', 'post role/update', { roleId: roleIds.门市, name: '门市', permissionIds })
    const [withMore, withLess, elsewhere] = [4, 5, 23].map(flags)
    expect(withMore).toMatchObject({ productList_add: 0, productList_delete: 1, priceManage_edit: 1 })
    expect(withLess).toMatchObject({ productList_delete: 0, priceManage_edit: 0, priceManage_delete: 1 })
    expect(elsewhere).toMatchObject({ productList_add: 1, priceManage_delete: 0 })
  })

  test('a store is neither offered the operator’s entries nor gets them by naming them', async () => {
    const { ask, askAs, entry } = open()
    const menus = entry('/menuManage')
    expect(JSON.stringify((await ask('manager', 'get permission/list')).data)).not.toMatch(/菜单管理|平台运营/)
    await ask('manager', 'post role/update', { roleId: roleIds.门市, name: '门市', permissionIds: [menus] })
    const rights = { id: salesman, roleIds: [roleIds.门市], permissionIdList: [menus] }
    expect((await ask('manager', 'post StoreClerk/setStoreClerkPermission', rights)).code).toBe(1)
    expect((await askAs(salesman, 'get permission/findMenuList')).code).toBe(0)
  })

  test('a role that the operator makes for its own people reaches all stores, and takes no store’s staff there', async () => {
    const { ask, askAs, collection, entry } = open()
    const permissionIds = ['平台运营', '/franchiseStoreAdmin'].map(entry)
    await ask('operator', 'post role/addRole', { name: '客服', permissionIds })
    const [role] = collection('roles').where({ name: '客服' })
    const colleague = collection('clerks').where({ storeId: operatorStoreId, status: 1 }).at(-1)!.id
    for (const id of [colleague, salesman]) collection('clerks').patch(id, { roleIds: [role!.id] })
    const codeFor = async (id: number) =>
      (await askAs(id, 'post store/getCurrentStore', { storeId: 2, type: '2' })).code
    expect([await codeFor(colleague), await codeFor(salesman)]).toEqual([1, 0])
    expect((await askAs(salesman, 'post store/listPage')).code).toBe(0)
  })

  test('a button without its page is hidden and refused; a name that is no class gets no rule', async () => {
    const { records, collection, askAs, entry, flags } = open()
    expect((await askAs(salesman, 'post /erpApi/product/delete', { id: 1 })).code).toBe(1)
    collection('clerks').patch(salesman, { withheld: [entry('/productList')] })
    expect((await askAs(salesman, 'post /erpApi/product/delete', { id: 2 })).code).toBe(0)
    collection('menuEntries').patch(entry('/productList#add'), { idName: 'x"]{}body{display:none' })
    const rules = hidingRules(records, flags(salesman))
    expect(rules).toContain('[class~="productList_delete"],[class~="productList"] [id="delete"]')
    expect(rules).not.toContain('body')
  })

  test('a later start grants a new page and leaves what was changed; a post follows the right, not the role’s name', async () => {
    const { records, collection, ask, entry, flags } = open()
    const permissionIds = [entry(`组织/岗位#${posts.photographer}`)]
    await ask('manager', 'post role/update', { roleId: roleIds.前台, name: '前台', permissionIds })
    collection('menuEntries').patch(entry('/productList'), { name: '商品' })
    addDeclaredEntries(records, [
      ...areas.flatMap(({ menu = [] }) => menu),
      {
        directory: '财务',
        name: '试用',
        url: '/trial',
        roles: ['前台'],
        buttons: { a: '甲', b: { name: '乙', roles: ['前台'], only: true } },
      },
    ])
    expect(flags(people.reception)).toMatchObject({ trial_a: 1, trial_b: 1, productList_add: 0 })
    expect(flags(people.manager)).toMatchObject({ trial_a: 1, trial_b: 0 })
    expect(collection('menuEntries').find(entry('/productList'))?.name).toBe('商品')
    expect(holdersOf(records, 1, posts.photographer).map(({ id }) => id)).toEqual([2, 6, 7, 8])
  })
})

test.each<[string, string, object | undefined]>([
  ['disabled', 'post StoreClerk/dictClerk', { userId: 4, name: '陈', account: '13800000004', status: 0 }],
  [
    'given a new password',
    'post StoreClerk/dictClerk',
    { userId: 4, name: '陈', account: '13800000004', password: 'x' },
  ],
  ['deleted', 'delete storeClerk/4', undefined],
])('someone who is %s is signed out, and the old password is of no use', async (_, request, body) => {
  const { ask, askAs } = open()
  expect((await askAs(salesman, 'get permissionList')).code).toBe(1)
  await ask('manager', request, body)
  expect((await askAs(salesman, 'get permissionList')).code).toBe(-3)
  const signIn = { username: '13800000004', password: demoPassword, type: '1' }
  expect((await askAs(salesman, 'post /storeApi/user/login', signIn)).code).toBe(0)
})

test('a store’s form is saved with the settings that travel in it; a device keeps a code that isn’t sent', async () => {
  const { ask, collection } = open()
  await ask('manager', 'post store/update', { ...storeForm, telephone: '0571-1', orderDelTime: '3' })
  expect((await ask('manager', 'get store/findStoreById/')).data).toMatchObject({
    storeName: '新名字',
    telephone: '0571-1',
    sealUrl: '',
    storeSetting: { orderDelTime: 3, isSendMsg: 1 },
  })
  await ask('manager', 'post storedevice/update', { id: 1, remoteAccount: '7' })
  expect(collection('devices').find(1)).toMatchObject({ remoteAccount: '7', remotePassword: 'demo776' })
})

test('a manager who is one no longer is signed out of the group’s other stores', async () => {
  const { ask, collection } = open()
  await ask('neighbour', 'get StoreClerk/switchBusiness?userId=22&storeId=1')
  const storesOfSessions = () =>
    collection('sessions')
      .where({ clerkId: people.neighbour })
      .map(({ storeId }) => storeId)
  expect(storesOfSessions()).toEqual([2, 1])
  await ask('manager', 'post StoreClerk/setStoreClerkPermission', { id: people.neighbour, roleIds: [roleIds.门市] })
  expect(storesOfSessions()).toEqual([2])
})

test('a department goes only when it is empty, and an entry never stands below itself', async () => {
  const { ask, collection, entry } = open()
  await ask('manager', 'post department/save', { departmentName: '空部门', departmentUpperId: 1 })
  const replies = [
    await ask('manager', 'delete department/del/1'),
    await ask('manager', 'delete department/del/7'),
    await ask('manager', `delete department/del/${collection('departments').all().at(-1)!.id}`),
    await ask('operator', `put permission/${entry('组织')}`, { name: '组织', parentId: entry('/role') }),
  ]
  expect(replies.map(({ msg }) => msg)).toEqual([
    '请先删除下级部门',
    '该部门下还有员工，不能删除',
    '删除成功',
    '上级菜单不能是它自己或它的下级',
  ])
})
