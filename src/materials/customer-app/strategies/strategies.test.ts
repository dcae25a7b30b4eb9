import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import StrategyCategories from './StrategyCategories.vue'
import StrategyList from './StrategyList.vue'

test('a category hangs below its stage or below another one', async () => {
  const { sent } = await openScreen(StrategyCategories, { as: '平台运营' })
  await choose('阶段类型', '待产阶段')
  await press('新增')
  const form = dialog()!
  await press('二级目录', form)
  await type('二级目录名称', '爸爸用品')
  await press('确定')
  await expect.poll(formErrors).toEqual(['上级菜单不能为空'])
  await choose('上级菜单', '待产包', form)
  await press('一级目录', form)
  await press('确定')
  expect(sent('raidersCategory/add')).toEqual([{ categoryName: '爸爸用品', parentId: 2, sort: 0 }])
  expect(cellsOf('爸爸用品')).toMatchObject({ 类型: '一级目录' })

  await press('修改', rowOf('爸爸用品'))
  await press('二级目录', dialog()!)
  await choose('上级菜单', '待产包', dialog()!)
  await press('确定')
  expect(cellsOf('爸爸用品')).toMatchObject({ 类型: '二级目录' })
  await press('删除', rowOf('待产包'))
  await expect.poll(() => document.body.textContent).toMatch(/还有 \d 个二级目录、\d 篇文章。您确认删除吗/)
  await pressInBox('确定')
  expect(toasts().at(-1)).toContain('请先删除该分类下的二级目录')
})

test('a category with articles is deleted after a question', async () => {
  const { accept, sent } = await openScreen(StrategyCategories, { as: '平台运营' })
  accept('raidersCategory/delete')
  await press('删除', rowOf('饮食与运动'))
  await expect.poll(() => document.body.textContent).toContain('“饮食与运动”下还有 2 篇文章')
  await pressInBox('取消')
  expect(sent('raidersCategory/delete')).toEqual([])
})

test('a category that bears the number of its stage holds no others', async () => {
  const { answer } = openStudio({ as: '平台运营' })
  const first = { parentId: 1, level: 2, sort: 0, picUrl: '' }
  const data = [
    { ...first, id: 1, categoryName: '身体准备' },
    { ...first, id: 7, categoryName: '心情与家庭' },
    { ...first, id: 8, categoryName: '孕前检查', level: 3 },
  ]
  answer('raidersCategory/find', { code: 1, data })
  answer('raidersArticle/find', { code: 1, data: { list: [], total: 0 } })
  await openScreen(StrategyCategories)
  const below = [...document.querySelectorAll('.el-table__row--level-1')].map(({ textContent }) => textContent)
  expect(below).toEqual([expect.stringContaining('孕前检查')])
})

test('a category that a colleague has deleted meanwhile is told to be gone', async () => {
  const { records } = await openScreen(StrategyCategories, { as: '平台运营' })
  const [category] = records.collection('strategyCategories').where({ categoryName: '饮食与运动' })
  records.collection('strategyCategories').remove(category!.id)
  await press('删除', rowOf('饮食与运动'))
  await pressInBox('确定')
  expect(toasts().at(-1)).toContain('该分类不存在或已删除')
})

test('an article begins in the category that was searched for, and shows whatever was searched', async () => {
  const { sent } = await openScreen(StrategyList, { as: '平台运营' })
  expect(sent('raidersArticle/find')).toEqual([
    { pageNum: 1, pageSize: 10, totalPage: 0, categoryId: 1, articleStatus: 1 },
  ])
  await choose('阶段类型', '育儿阶段')
  await type('请输入标题', '周岁照')
  await press('查询')
  await press('添加文章攻略')
  await type('标题名称', '一岁的脚印', dialog()!)
  await press('保存')
  expect(sent('raidersArticle/add')).toEqual([{ titleName: '一岁的脚印', categoryId: 3 }])
  expect(rowOf('一岁的脚印')).toBeTruthy()

  await press('删除', rowOf('一岁的脚印'))
  await pressInBox('确定')
  expect(toasts().at(-1)).toContain('删除成功')
  expect(() => rowOf('一岁的脚印')).toThrow()
})

test('whoever leads a store reads the articles', async () => {
  await openScreen(StrategyList, { as: '店长' })
  const row = rowOf('叶酸')
  expect([...row.querySelectorAll('button')].at(-1)!.textContent).toContain('查看')
  expect(document.body.textContent).not.toContain('添加文章攻略')
  await press('查看', row)
  expect(dialog()!.querySelector('input:not([disabled]):not([type=file])')).toBeNull()
  expect([...dialog()!.querySelectorAll('footer button')].map(({ textContent }) => textContent)).toEqual([
    '关闭',
    '预览',
  ])
})
