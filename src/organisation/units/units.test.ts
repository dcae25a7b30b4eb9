import { expect, test } from 'vitest'
import { cellsOf, choose, click, dialog, field, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import DepartmentList from './DepartmentList.vue'
import UserGroupList from './UserGroupList.vue'

const opened = () => expect.poll(dialog, { timeout: 10_000 }).toBeTruthy()

test('a department is added at the top, keeps its parent and a colleague’s name in an edit, and stays while it has staff', async () => {
  const { records, sent } = await openScreen(DepartmentList)
  await press('新增')
  await opened()
  await type('部门名称', '服装部')
  await type('显示顺序', 'a12b')
  await press('确定')
  expect(cellsOf('服装部').显示顺序).toBe('12')

  await press('修改', rowOf('设计组'))
  await opened()
  records.collection('departments').patch(5, { departmentName: '排版组' })
  await type('显示顺序', 'ab')
  await press('确定')
  expect(sent('department/save')).toEqual([
    { storeId: 1, departmentName: '服装部', sort: 12 },
    { storeId: 1, id: 5, departmentName: '排版组', departmentUpperId: 4 },
  ])

  await press('删除', rowOf('排版组'))
  expect(toasts()).toContain('该部门下还有员工，不能删除')
  expect(sent(/department\/del/)).toEqual([])
})

test('a department that a colleague has put somebody into stays', async () => {
  const { records } = openStudio()
  const added = records
    .collection('departments')
    .insert({ storeId: 1, parentId: 0, departmentName: '新媒体部', sort: 9 })
  const { accept, sent } = await openScreen(DepartmentList)
  accept(/department\/del/)
  records.collection('clerks').patch(6, { departmentId: added.id })
  await press('删除', rowOf('新媒体部'))
  expect(toasts()).toContain('该部门下还有员工，不能删除')
  expect(sent(/department\/del/)).toEqual([])
  records.collection('clerks').patch(6, { departmentId: 5 })
  await press('删除', rowOf('新媒体部'))
  await pressInBox('确定')
  expect(sent(/department\/del/)).toHaveLength(1)
})

test.each([
  ['department', 'departments', DepartmentList, '部门名称'],
  ['group', 'userGroups', UserGroupList, '用户组名称'],
] as const)('a %s that a colleague has deleted meanwhile doesn’t come back', async (path, kind, screen, label) => {
  const { accept, records, sent } = await openScreen(screen)
  accept(`${path}/save`)
  const unit = records.collection(kind).where({ storeId: 1 }).at(-1)!
  await press('修改', rowOf('departmentName' in unit ? unit.departmentName : unit.groupName))
  await opened()
  records.collection(kind).remove(unit.id)
  await type(label, '新名字', dialog())
  await press('确定')
  expect([sent(`${path}/save`), toasts()]).toEqual([[], ['该内容不存在或已删除']])
})

test('no department is put below one that a colleague has deleted', async () => {
  const { accept, records, sent } = await openScreen(DepartmentList)
  accept('department/save')
  await press('新增')
  await opened()
  await type('部门名称', '服装部')
  await click(field('父级部门', dialog()))
  await click([...document.querySelectorAll('.el-cascader-node')].find(({ textContent }) => textContent === '门市部'))
  records.collection('departments').removeWhere({ storeId: 1, departmentName: '门市部' })
  await press('确定')
  expect([toasts().at(-1), sent('department/save')]).toEqual(['父级部门不存在或已删除', []])
})

test('members aren’t saved before they have loaded, and survive a refusal; a disabled one keeps the name', async () => {
  openStudio({ beyond: ['group/findClerk/:/: data(name)'] })
  const { records, sent, hold, refuse } = await openScreen(UserGroupList)
  records.collection('userGroups').patch(1, { clerkIds: [6, 38] })
  const release = hold(/findClerk/)
  await press('配置组内用户', rowOf('外景小组'))
  expect(dialog()!.querySelector<HTMLButtonElement>('.el-dialog__footer .el-button--primary')!.disabled).toBe(true)
  await release()
  await settled()
  expect(field('组内用户').closest('.el-select')!.textContent).toContain('马骁')

  await choose('组内用户', '林晓棠')
  const undo = refuse('addClerk', '稍后再试')
  await press('确定')
  undo()
  await press('确定')
  expect(sent('addClerk')).toHaveLength(2)
  expect(records.collection('userGroups').find(1)!.clerkIds).toEqual([6, 38, 2])
})
