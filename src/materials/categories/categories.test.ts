import { expect, test } from 'vitest'
import { cellsOf, dialog, field, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import ContentCategories from './ContentCategories.vue'

const asOperator = { as: '平台运营' } as const

test('a category of posters gets one below it, and can only be deleted without it', async () => {
  const { sent } = await openScreen(ContentCategories, asOperator)
  await press('海报')
  expect(sent('category/list').at(-1)).toEqual({ categoryType: '2', pageNumber: 1, pageSize: 10 })
  await press('添加分类')
  expect(dialog()!.textContent).toContain('一级分类')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请输入分类名称'])
  await type('分类名称', '毕业季')
  await press('保存')
  await press('重置')
  await press('海报')
  await type('请输入分类名称', '毕业')
  await press('查询')

  await press('添加子分类', rowOf('毕业季'))
  await type('分类名称', '幼儿园毕业照', dialog())
  await press('保存')
  await press('删除', rowOf('毕业季'))
  expect(document.querySelector('.el-message-box')!.textContent).toContain('“毕业季”下还有 1 个子分类。此操作将删除')
  await pressInBox('确定')
  await pressInBox('确定') // the refusal is read
  await press('编辑', rowOf('幼儿园毕业照'))
  expect(field('分类名称', dialog()).value).toBe('幼儿园毕业照')
  expect(dialog()!.textContent).toContain('毕业季')
  await type('分类名称', '毕业典礼', dialog())
  await press('保存')
  await press('删除', rowOf('毕业典礼'))
  await pressInBox('取消')
  expect(toasts().at(-1)).toBe('已取消删除')
  await press('删除', rowOf('毕业典礼'))
  await pressInBox('确定')
  await press('删除', rowOf('毕业季'))
  await pressInBox('确定')
  expect(() => rowOf('毕业季')).toThrow()
})

test('categories of articles have no icons', async () => {
  const { sent } = await openScreen(ContentCategories, asOperator)
  expect(Object.keys(cellsOf('拍摄攻略'))).toEqual(['分类名称', '创建时间', '操作'])
  await press('添加分类')
  await type('分类名称', '行业观察', dialog())
  await press('保存')
  expect(sent('category/save')).toEqual([{ parentId: 0, categoryName: '行业观察', categoryType: '1' }])
})

test('a category can be edited when the one above it is gone', async () => {
  const { records, refuse } = await openScreen(ContentCategories, asOperator)
  const categories = records.collection('contentCategories')
  const below = categories.all().find(({ parentId }) => parentId)!
  refuse(`category/detail/${below.parentId}`, '该分类不存在或已删除')
  await press('海报')
  await press('编辑', rowOf(below.categoryName))
  expect([toasts(), dialog()!.textContent]).toEqual([[], expect.stringContaining('已删除')])
  await type('分类名称', '留下的分类', dialog())
  await press('保存')
  expect(categories.find(below.id)).toMatchObject({ categoryName: '留下的分类', parentId: below.parentId })
})
