import { describe, expect, test } from 'vitest'
import { lastMenu } from '@/common/menu'
import { signedInUser } from '@/common/session'
import { useStaffNames } from '@/common/staff'
import { cellsOf, click, dialog, field, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { organisationScreens } from '../routes'
import StaffDialog from '../staff-form/StaffDialog.vue'
import { staffForms } from '../staff-form/staffForms'

const open = (route: string) => openScreen(organisationScreens, { route })
const nodes = () => [...document.querySelectorAll('.el-tree-node__content')]
const node = (name: string) => nodes().find(({ textContent }) => textContent.startsWith(name))
const heading = () => document.querySelector('h2')?.textContent
const opened = (label: string) => expect.poll(() => dialog()?.textContent, { timeout: 10_000 }).toContain(label)

describe('staff management', () => {
  test('a node narrows the list to itself alone; the root counts the whole store; 重置 leads back to it', async () => {
    const { sent, user } = await open('/administratorlist')
    const asked = () => sent('StoreClerk/list').at(-1)
    const page = { storeId: 1, pageNumber: 1, pageSize: 10 }

    await click(node('摄影部'))
    expect([asked(), heading()]).toEqual([{ ...page, departmentId: 12 }, '摄影部'])
    await click(node('外景小组'))
    expect([asked(), heading()]).toEqual([{ ...page, groupId: 1 }, '外景小组'])
    expect(nodes()[0]!.textContent).toContain('(31人)')

    await type('模糊查询', '马, 骁')
    await press('所有角色')
    await click(node('摄影师'))
    expect(asked()).toEqual({ ...page, roleId: 5, searchParam: '马骁' })
    expect(cellsOf('马骁')).toMatchObject({ 角色: '摄影师', 岗位: '员工', 状态: '禁用' })

    await press('重置')
    expect([asked(), heading()]).toEqual([page, user.storeName])
  })

  test('a deleted person leaves the list and the head counts', async () => {
    await open('/administratorlist')
    expect(rowOf('周慧敏').textContent).not.toContain('删除') // nobody deletes the own account
    await press('删除', rowOf('陈雨桐'))
    await pressInBox('确定')
    expect(document.querySelector('tbody')!.textContent).not.toContain('陈雨桐')
    expect([nodes()[0]!.textContent, node('门市部')!.textContent]).toEqual([
      expect.stringContaining('(30人)'),
      '门市部(7人)',
    ])
  })

  test('a new group joins the tree; deleted on its own page, it no longer filters', async () => {
    openStudio()
    lastMenu.set([]) // it needn't hold that page
    const { go, sent, user } = await open('/administratorlist')
    await press('添加部门/小组')
    await opened('添加类型')
    await press('小组', dialog())
    await type('用户组名称', '夜班')
    await press('确定')
    await click(node('夜班'))
    expect(heading()).toBe('夜班')

    await press('用户组')
    await press('删除', rowOf('夜班'))
    await pressInBox('确定')
    await go('/administratorlist')
    await expect.poll(heading).toBe(user.storeName)
    expect(sent('StoreClerk/list').at(-1)).not.toHaveProperty('groupId')
  })
})

describe('the form of a person', () => {
  const openForm = (personId?: number, definition: object = staffForms.management) =>
    openScreen(StaffDialog, { props: { definition, storeId: 1, personId } })

  test('a new person needs all that is marked, and the manager’s role a confirmation', async () => {
    const { sent } = await openForm()
    await press('店长')
    await pressInBox('取消')
    expect(toasts()).toContain('已取消删除')
    await type('密码', ' ')
    await type('确认密码', 'other')
    await press('确定')
    await expect
      .poll(formErrors)
      .toEqual([
        '用户名不能为空',
        '手机号不能为空',
        '密码不能为空',
        '确认密码与密码输入不一致',
        '请上传图片',
        '请至少选择一个角色',
      ])
    expect(sent('StoreClerk/save')).toEqual([])
  })

  test.each([
    ['management', true],
    ['ratings', false],
    ['group', false],
  ] as const)('an edit in %s changes nothing but what was changed', async (form, locksPhone) => {
    const { records } = openStudio()
    const clerks = records.collection('clerks')
    const before = clerks.patch(6, { isRead: 0, orderSystemAffirm: 0, clerkQrCode: '/qr.png', granted: [48] })
    await openForm(6, staffForms[form])
    expect(field('登录账户').readOnly).toBe(locksPhone)
    await type('姓名', '何师傅')
    await press('确定')
    expect(clerks.find(6)).toEqual({ ...before, name: '何师傅' })
  })

  test('a save takes back nothing that a colleague has changed since the form was opened', async () => {
    const { records } = await openForm(6)
    const clerks = records.collection('clerks')
    clerks.patch(6, { name: '何老师', orderSystemDelScheme: 1 })
    await type('姓名', '何师傅')
    await press('接收', dialog())
    await press('确定')
    expect(document.body.textContent).toContain('同事也修改了姓名（您：何师傅，同事：何老师）')
    await pressInBox('保留同事的')
    expect(clerks.find(6)).toMatchObject({ name: '何老师', orderSystemDelScheme: 1, customerScheduleInform: 1 })
  })

  test('whoever is moved to another department isn’t its head because a colleague made them that of the old one', async () => {
    const clerks = openStudio().records.collection('clerks')
    clerks.patch(6, { isManager: 0 })
    const { page } = await openForm(6)
    page.findComponent({ name: 'ElCascader' }).vm.$emit('update:modelValue', [13])
    const stored = clerks.patch(6, { isManager: 1 })
    await press('确定')
    await pressInBox('保留同事的')
    expect(clerks.find(6)).toEqual(stored)
  })

  test('whoever is edited in the data of a store is sent with the roles that they have', async () => {
    const { records, sent } = openStudio({ as: '平台运营' })
    records.collection('clerks').patch(6, { clerkQrCode: '/qr.png' })
    const { roleIds } = records.collection('clerks').find(6)!
    await openForm(6, staffForms.storeData)
    await type('姓名', '何师傅')
    await press('确定')
    expect(sent('StoreClerk/dictClerk')).toMatchObject([{ name: '何师傅', roleIds }])
    expect(roleIds.length).toBeGreaterThan(0)
  })

  test('somebody who has no roles is edited without a look at their rights', async () => {
    const { records, refuse } = openStudio({ as: '平台运营' })
    const clerks = records.collection('clerks')
    clerks.patch(6, { roleIds: [], clerkQrCode: '/qr.png' })
    refuse('getStoreClerkPermission', '没有权限')
    await openForm(6, staffForms.storeData)
    await type('姓名', '何师傅')
    await press('确定')
    expect(clerks.find(6)).toMatchObject({ name: '何师傅', roleIds: [] })
  })

  test.each([
    ['no roles', {}],
    ['an empty one', { roleIds: null }],
  ])('of a person who comes with %s the roles are asked for, and what isn’t told stays', async (_, told) => {
    const { answer, sent, records } = openStudio()
    const clerks = records.collection('clerks')
    const { name, headUrl, roleIds } = clerks.patch(6, { isRead: 0, status: 0, departmentId: 5 })!
    const model = { name, account: '13800000006', headUrl, storeId: 1, isRead: null }
    answer(/StoreClerk\/edit/, { code: 1, data: { model, ...told } })
    await openForm(6, staffForms.group)
    await type('姓名', '何师傅')
    await press('确定')
    // the service takes the roles of an edit only with their rights
    expect(sent('StoreClerk/dictClerk')).toMatchObject([{ roleIds: [] }])
    expect(sent('setStoreClerkPermission')).toEqual([])
    expect(clerks.find(6)).toMatchObject({ name: '何师傅', roleIds, isRead: 0, status: 0, departmentId: 5 })
  })

  test('somebody’s name is the new one wherever names are looked up', async () => {
    const { state: nameOf } = await openState(useStaffNames)
    await openForm(6)
    await type('姓名', '何师傅')
    await press('确定')
    expect(nameOf(6)).toBe('何师傅')
  })

  test.each([
    [1, '/new.png'],
    [2, '/old.png'],
  ])('the saved avatar of person %i leaves the user with %s', async (personId, headUrl) => {
    const { records, signIn } = openStudio()
    records.collection('clerks').patch(1, { headUrl: '/old.png' })
    signIn('店长')
    records.collection('clerks').patch(personId, { headUrl: '/new.png' })
    await openForm(personId)
    await press('确定')
    expect([toasts().at(-1), signedInUser().headUrl]).toEqual(['操作成功', headUrl])
  })
})

test('the staff of the group are listed and edited in the store that is chosen', async () => {
  const { records, sent } = await open('/groupStaffList')
  await type('请输入名称', '城西')
  expect(node('晨光儿童')).toBeUndefined()
  await click(node('后期部'))
  expect(sent('StoreClerk/list').at(-1)).toMatchObject({ storeId: 2, departmentId: 10 })

  // whoever is added comes to the chosen place, which another unfolded store may hide
  await press('添加员工')
  await opened('添加员工：晨光婚纱摄影城西店')
  expect(field('归属部门').value).toBe('后期部')
  await press('取消')

  await press('编辑', rowOf('夏知秋'))
  await opened('产品专员')
  await press('产品专员', dialog())
  await pressInBox('取消')
  expect(toasts()).toContain('已取消操作')
  // rights of their own would be lost
  await press('产品专员', dialog())
  await pressInBox('确定')
  await press('确定')
  const { roleIds, granted, withheld } = records.collection('clerks').find(27)!
  expect(sent('dictClerk')).toMatchObject([{ userId: 27, roleIds: [] }])
  expect(sent('setStoreClerkPermission')).toMatchObject([{ id: 27, storeId: 2, roleIds }])
  expect([granted, withheld]).toEqual([[], []])
  expect(roleIds.map((id) => records.collection('roles').find(id)!.storeId)).toEqual([222, 2])
  expect(cellsOf('夏知秋').角色).toContain('产品专员')
})

test('a store without staff leaves the tree of its group whole', async () => {
  const { answer } = openStudio()
  answer('StoreClerk/list', { code: 1, data: null })
  await open('/groupStaffList')
  expect(node('集团')!.textContent).toBe('集团(0人)')
})

test('a store that doesn’t answer leaves the others of its group in the tree, and is named', async () => {
  const { refuse, records } = openStudio()
  refuse('findDepartmentList/2', '服务正忙')
  await open('/groupStaffList')
  const { name } = records.collection('stores').find(2)!
  expect([node(name)!.textContent, node('晨光儿童')!.textContent]).toEqual([name, expect.stringContaining('人)')])
  expect(toasts().at(-1)).toBe(`${name}的部门和人数没有加载出来`)
})

test('the ratings of the next person begin on their first page', async () => {
  const { sent } = await open('/storeStaff')
  await click(rowOf('何嘉树').querySelector('[data-field=average] button'))
  await click(dialog()!.querySelector('.btn-next'))
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await click(rowOf('林晓棠').querySelector('[data-field=average] button'))
  expect(sent('findComment').map(({ clerkId, pageNumber }) => [clerkId, pageNumber])).toEqual([
    [6, 1],
    [6, 2],
    [2, 1],
  ])
})
