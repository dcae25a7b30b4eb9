import { describe, expect, test } from 'vitest'
import { listToTree } from '@/core/helpers/trees'
import { choose, dialog, field, formErrors, press, pressInBox, rowOf, settled, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { MenuEntry } from '../menuEntry'
import RoleList from './RoleList.vue'
import StaffRightsDialog from './StaffRightsDialog.vue'
import { tickEntry } from './ticks'

/** The check box with this text, inside the named row of the tree if one is given. */
function box(text: string, row?: string) {
  const within = row ? dialog()!.querySelector(`.menu[aria-label="${row}"]`)! : dialog()!
  return [...within.querySelectorAll('.el-checkbox')]
    .find(({ textContent }) => textContent?.trim() === text)
    ?.querySelector('input')
}
async function click(text: string, row?: string) {
  box(text, row)!.click()
  await settled()
}
const opened = () => expect.poll(() => dialog()?.querySelector('.application')).toBeTruthy()

describe('ticks in the tree', () => {
  const entries = [
    [1, 0],
    [2, 1],
    [3, 2],
    [4, 3],
    [5, 2],
    [6, 1],
  ].map(([id, parent_id]) => ({ id, parent_id }))
  const application = listToTree(entries as MenuEntry[], 'id', 'parent_id')[0]!
  const menu = application.children![0]!
  const right = menu.children![0]!

  test.each([
    ['a right takes along what is above and below', '9', right, [menu, application], '9,3,2,1,4'],
    ['an application takes all below, once', '5', application, [], '5,1,2,3,4,6'],
    ['a right that goes leaves its menu', '3,2,1,4', right, [menu, application], '2,1'],
    ['a menu that goes takes its rights, and nothing else', '9,1,2,3,4,5,6', menu, [application], '9,1,6'],
  ])('%s', (_, before, entry, above, after) => {
    expect(tickEntry(before.split(','), entry, above).join()).toBe(after)
  })
})

describe('the list of roles', () => {
  test('a new role needs a name of its own, keeps its ticks through a refusal, and opens with them again', async () => {
    await openScreen(RoleList)
    await press('新增')
    await opened()
    await click('编辑', '产品管理')
    await press('确定')
    await expect.poll(formErrors).toEqual(['角色名称不能为空'])
    await type('角色名称', '门市', dialog())
    await press('确定')
    expect(toasts().at(-1)).toBe('角色“门市”已存在')
    await type('角色名称', '库管', dialog())
    await press('确定')
    expect(toasts().at(-1)).toBe('操作成功')

    await expect.poll(dialog).toBeUndefined()
    await press('修改', rowOf('库管'))
    await opened()
    await settled()
    const boxes = [box('产品套系'), box('产品管理'), box('编辑', '产品管理'), box('删除', '产品管理')]
    expect(boxes.map((each) => each?.checked)).toEqual([true, true, true, false])
  })

  test('a default role has rights to change, but no name, tick or 删除', async () => {
    const { sent } = await openScreen(RoleList)
    expect(rowOf('前台').textContent).not.toContain('删除')
    await tick('前台')
    await press('角色共享')
    expect(toasts().at(-1)).toBe('请选择同步角色')
    await press('修改', rowOf('前台'))
    await opened()
    await settled()
    expect(field('角色名称', dialog()).readOnly).toBe(true)
    await click('删除', '产品管理')
    await press('确定')
    expect([toasts().at(-1), sent('role/update')[0]?.roleId]).toEqual(['操作成功', 2])
  })

  test('what a colleague has ticked meanwhile stays, beside the own ticks', async () => {
    const { records } = await openScreen(RoleList)
    const entry = (declaredAs: string) => records.collection('menuEntries').where({ declaredAs })[0]!.id
    const { id: roleId } = records.collection('roles').where({ name: '产品专员', storeId: 1 })[0]!
    const [grant] = records.collection('roleGrants').where({ roleId })
    await press('修改', rowOf('产品专员'))
    await opened()
    await settled()
    const taken = entry('/productList#add')
    const permissionIds = [...grant!.permissionIds.filter((id) => id !== taken), entry('/serviceType')]
    records.collection('roleGrants').patch(grant!.id, { permissionIds })
    await click('删除', '产品管理')
    await press('确定')
    expect(toasts().at(-1)).toContain('同事刚修改了授权，已为您保留')
    const saved = records.collection('roleGrants').find(grant!.id)!.permissionIds
    expect(new Set(saved)).toEqual(new Set([...permissionIds, entry('/productList#delete')]))
  })

  test('a right that one gives goes with its menu, though another has just taken that away', async () => {
    const { records } = await openScreen(RoleList)
    const entry = (declaredAs: string) => records.collection('menuEntries').where({ declaredAs })[0]!.id
    const { id: roleId } = records.collection('roles').where({ name: '产品专员', storeId: 1 })[0]!
    const [grant] = records.collection('roleGrants').where({ roleId })
    const grantedIds = () => records.collection('roleGrants').find(grant!.id)!.permissionIds
    await press('修改', rowOf('产品专员'))
    await opened()
    await settled()
    records.collection('roleGrants').patch(grant!.id, { permissionIds: [] })
    await click('删除', '产品管理')
    await press('确定')
    expect(grantedIds()).toEqual(expect.arrayContaining([entry('/productList'), entry('/productList#delete')]))
    expect(grantedIds()).not.toContain(entry('/productList#add'))
  })

  test('whoever takes rights from the own role is asked', async () => {
    const { accept, sent } = await openScreen(RoleList)
    accept('role/update')
    await press('修改', rowOf('店长'))
    await opened()
    await settled()
    await click('角色管理')
    await press('确定')
    await pressInBox('取消')
    expect(sent('role/update')).toEqual([])
  })

  test('a role that does not load can’t be saved empty, nor a new one without the rights to choose from', async () => {
    const { refuse } = await openScreen(RoleList)
    const allow = refuse('permission/list', '服务繁忙')
    await press('新增')
    await expect.poll(toasts).toContain('服务繁忙')
    await expect.poll(dialog).toBeUndefined()
    allow()
    refuse(/role\/edit/, '该角色不存在或已删除')
    await press('修改', rowOf('实习生'))
    await expect.poll(toasts).toContain('该角色不存在或已删除')
    await expect.poll(dialog).toBeUndefined()
  })

  test('a role is deleted only when nobody has it', async () => {
    const { sent } = await openScreen(RoleList)
    await press('删除', rowOf('产品专员'))
    expect(toasts().at(-1)).toBe('还有 1 名员工使用该角色，不能删除')
    expect(sent(/role\/\d+$/)).toEqual([])
    await press('删除', rowOf('实习生'))
    await pressInBox('确定')
    expect(() => rowOf('实习生')).toThrow()
  })

  test('whoever may delete roles, but not read the staff, leaves it to the service', async () => {
    const { refuse, sent } = await openScreen(RoleList)
    refuse('StoreClerk/list', '没有权限')
    await press('删除', rowOf('实习生'))
    await pressInBox('确定')
    expect(sent(/role\/\d+$/)).toHaveLength(1)
  })

  test.each([
    ['否', '成功数量：1失败数量：1失败原因：门店已存在该角色：产品专员；', '只能查看产品'],
    ['是', '成功数量：2失败数量：0', '维护产品，不能删除'],
  ])('sharing with 覆盖 %s', async (isCover, result, remark) => {
    const { records } = await openScreen(RoleList)
    await tick('产品专员', '实习生')
    await press('角色共享')
    await choose('共享门店', '晨光婚纱摄影城西店')
    await press(isCover, dialog())
    await press('确定')
    await pressInBox('确定')
    expect(dialog()!.textContent.replaceAll(/\s/g, '')).toContain(result)
    const [namesake, copy] = records.collection('roles').where({ storeId: 2 })
    expect([namesake?.remark, copy?.originStoreId]).toEqual([remark, 1])
    expect(records.collection('roleGrants').where({ roleId: copy!.id })[0]?.permissionIds).toHaveLength(2)
  })
})

describe('advanced permissions', () => {
  const open = (id: number) => openScreen(StaffRightsDialog, { props: { person: { id, name: '陈', account: '138' } } })

  test('only how someone differs from the roles is kept', async () => {
    const { records, page } = await open(4)
    const entry = (declaredAs: string) => records.collection('menuEntries').where({ declaredAs })[0]!.id
    await click('添加', '服务类型')
    await press('确定')
    expect(page.emitted('answer')).toHaveLength(1)
    expect(records.collection('clerks').find(4)).toMatchObject({
      granted: [entry('/productList#delete')],
      withheld: [entry('/serviceType#add')],
    })
  })

  test('a role counts once it is confirmed and its rights have come; they replace the person’s own', async () => {
    const { refuse, hold, sent } = await open(4)
    const shown = () => [box('实习生')?.checked, box('删除', '产品管理')?.checked]
    await click('实习生')
    expect(shown()).toEqual([false, true])
    await pressInBox('取消')
    expect([toasts().at(-1), ...shown()]).toEqual(['已取消操作', false, true])

    const undo = refuse('getUserPermissionIdsByRoleIds', '服务繁忙')
    await click('实习生')
    await pressInBox('确定')
    expect(shown()).toEqual([false, true])
    undo()

    const release = hold('getUserPermissionIdsByRoleIds')
    await click('实习生')
    await pressInBox('确定')
    dialog()!.querySelector('form')!.requestSubmit()
    await release()
    expect(sent('setStoreClerkPermission')).toEqual([])
    expect(shown()).toEqual([true, false])
  })

  test('without a role nothing is saved', async () => {
    const { sent } = await open(4)
    await click('门市')
    await pressInBox('确定')
    await press('确定')
    await expect.poll(formErrors).toEqual(['请至少选择一个角色'])
    expect(sent('setStoreClerkPermission')).toEqual([])
  })

  test('nobody takes rights from themselves without a question', async () => {
    const { accept, sent, user } = openStudio()
    accept(/role\/update|setStoreClerkPermission/)
    await open(user.clerkId)
    await click('角色管理')
    await press('确定')
    await pressInBox('取消')
    expect(sent('setStoreClerkPermission')).toEqual([])
    await press('确定')
    await pressInBox('确定')
    expect(sent('setStoreClerkPermission')).toHaveLength(1)
  })

  test('the super administrator’s role has no box for others, and stays', async () => {
    const { records } = openStudio({ as: '平台运营' })
    const { id, roleIds } = records.collection('clerks').where({ name: '杜衡' })[0]!
    await open(id)
    expect(box('超级管理员')).toBeUndefined()
    await click('财务')
    await pressInBox('确定')
    await press('确定')
    expect(records.collection('clerks').find(id)?.roleIds).toEqual([...roleIds, 13])
  })
})
