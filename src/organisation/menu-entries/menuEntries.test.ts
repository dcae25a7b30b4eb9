import { expect, test } from 'vitest'
import { cellsOf, dialog, formErrors, press, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import EntryDialog from './EntryDialog.vue'
import MenuEntries from './MenuEntries.vue'
import { useMenuEntries } from './useMenuEntries'

const labels = () => [...dialog()!.querySelectorAll('.el-form-item__label')].map(({ textContent }) => textContent)
async function chooseParent(name: string) {
  dialog()!.querySelector<HTMLElement>('.el-select__wrapper')!.click()
  await settled()
  const options = [...document.querySelectorAll<HTMLElement>('.el-tree-node__content [role=option]')]
  options.findLast(({ textContent }) => textContent?.trim() === name)!.click()
  await settled()
}

test('a button at the top stands behind all directories', async () => {
  const { records } = openStudio({ as: '平台运营' })
  const entries = records.collection('menuEntries')
  entries.insert({ ...entries.find(901)!, id: undefined, parentId: 0, type: 2, sort: 0, name: '散按钮' })
  const { state } = await openState(useMenuEntries)
  expect(state.list.rows.at(-1)?.name).toBe('散按钮')
})

test('a new entry is shown where it was put', async () => {
  const { sent } = await openScreen(MenuEntries, { as: '平台运营' })
  await press('新增')
  await expect.poll(() => dialog()?.textContent).toContain('一级菜单')
  await type('菜单路由', '/trial')
  await press('按钮', dialog())
  expect(labels()).toEqual(['类型', '按钮名称', '上级菜单', '授权标识', '样式标识'])
  await press('确定')
  await expect.poll(formErrors).toEqual(['菜单名称不能为空'])
  await type('按钮名称', '导出')
  await chooseParent('产品套系')
  await press('确定')
  expect(toasts().at(-1)).toBe('成功')
  expect(sent('permission')[0]).toMatchObject({ type: 2, url: '/trial' })
  await expect.poll(() => rowOf('导出')).toBeTruthy()
  expect(cellsOf('导出').类型).toBe('按钮')
})

test('a new entry whose answer got lost is saved again without a second one', async () => {
  const { records, loseAnswer } = await openScreen(EntryDialog, { as: '平台运营', keepsKeys: true })
  await type('菜单名称', '试用', dialog())
  loseAnswer('permission', 2)
  await press('确定')
  await press('确定')
  expect(toasts().at(-1)).toBe('成功')
  expect(records.collection('menuEntries').where({ name: '试用' })).toHaveLength(1)
})

test('an entry can’t stand below itself; a refusal is told in the service’s words', async () => {
  const { records, refuse, sent } = openStudio({ as: '平台运营' })
  const { id } = records.collection('menuEntries').where({ declaredAs: '产品套系' })[0]!
  await openScreen(EntryDialog, { props: { entryId: id } })
  await chooseParent('产品套系')
  await press('确定')
  await expect.poll(formErrors).toEqual(['上级菜单不能是它自己或它的下级'])
  await chooseParent('一级菜单')
  refuse(`permission/${id}`, '名称重复')
  await press('确定')
  expect([toasts().at(-1), sent(`permission/${id}`)[0]?.menuId]).toEqual(['名称重复', id])
})

test('an entry stays in the new directory to which a colleague has moved it', async () => {
  const { records } = openStudio({ as: '平台运营' })
  const entries = records.collection('menuEntries')
  await openScreen(EntryDialog, { props: { entryId: 901 } })
  const directory = entries.insert({ ...entries.find(901)!, id: undefined, parentId: 0, type: 0, name: '新目录' })
  entries.patch(901, { parentId: directory.id })
  await type('菜单名称', '改了名', dialog())
  await press('确定')
  expect(entries.find(901)).toMatchObject({ name: '改了名', parentId: directory.id })
})

test('an entry isn’t put below one that a colleague has just put below it', async () => {
  const { accept, records, sent } = openStudio({ as: '平台运营' })
  accept(/permission\/\d+$/)
  const entries = records.collection('menuEntries')
  const [one, other] = ['产品套系', '订单'].map((declaredAs) => entries.where({ declaredAs })[0]!)
  await openScreen(EntryDialog, { props: { entryId: one!.id } })
  await chooseParent(other!.name)
  entries.patch(other!.id, { parentId: one!.id })
  await press('确定')
  expect([toasts().at(-1), sent(/permission\/\d+$/)]).toEqual(['上级菜单不能是它自己或它的下级', []])
})

test('an entry whose parent is gone can’t be saved until it has one', async () => {
  const { records } = openStudio({ as: '平台运营' })
  records.collection('menuEntries').patch(901, { parentId: 77 })
  await openScreen(EntryDialog, { props: { entryId: 901 } })
  await press('确定')
  await expect.poll(formErrors).toEqual(['上级菜单不能为空'])
})
