import { expect, test } from 'vitest'
import { popularTypeId } from '@facts/codes'
import {
  cellsOf,
  choose,
  dialog,
  field,
  formErrors,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import DiscoverArticles from './DiscoverArticles.vue'

const open = () => openScreen(DiscoverArticles, { as: '平台运营' })

test('an article is written, published and taken down', async () => {
  const { sent } = await open()
  await press('添加文章')
  await press('保存')
  const missing = ['请选择文章分类', '请选择子分类', '请输入标题', '请上传封面图', '请输入内容摘要']
  await expect.poll(formErrors).toEqual(missing)

  const form = dialog()!
  await choose('文章分类', '热门文章', form)
  await choose('子分类', '拍摄攻略', form)
  expect(form.textContent).toContain('是否热门')
  await press('是', form.querySelector('.el-radio-group')!)
  await choose('文章分类', '宝宝成长', form)
  expect(form.textContent).not.toContain('是否热门')
  expect(await optionsOf('子分类', form)).toEqual(['新生儿', '百天到周岁', '幼儿园'])
  await choose('子分类', '新生儿', form)
  await type('标题名称', '第一个冬天', form)
  await type('内容摘要', '穿几件合适', form)
  const input = form.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(input, 'files', { value: [new File(['1'], 'cover.png', { type: 'image/png' })] })
  input.dispatchEvent(new Event('change'))
  await settled()
  await press('保存')
  expect(sent('discover/save')).toEqual([
    expect.objectContaining({ articleTitle: '第一个冬天', isHot: 1, isBanner: 0, isScroll: 0, labelIdList: [] }),
  ])
  expect(sent('discover/save')[0]).not.toHaveProperty('id')

  await press('发布', rowOf('第一个冬天'))
  expect(cellsOf('第一个冬天')).toMatchObject({ 子类型: '新生儿', 状态: '已发布' })
  await press('下架', rowOf('第一个冬天'))
  expect(cellsOf('第一个冬天')).toMatchObject({ 状态: '已下架' })
  await press('删除', rowOf('第一个冬天'))
  await pressInBox('确定')
  expect(() => rowOf('第一个冬天')).toThrow()
})

test('the search has choices of its own, and finds titles with any signs', async () => {
  const { records } = await open()
  const [article] = records.collection('discoverArticles').all()
  records.collection('discoverArticles').patch(article!.id, { articleTitle: '爸爸&妈妈 100% 在场' })
  await choose('文章分类', '热门文章')
  await choose('子分类', '产品故事')
  await press('编辑', rowOf('抓周摆什么'))
  expect(await optionsOf('子分类', dialog()!)).toContain('幼儿园')
  await press('取消')
  expect(await optionsOf('子分类')).toContain('产品故事')
  await choose('文章分类', '宝宝成长')
  expect(field('子分类').closest('.el-select')!.textContent).toContain('全部')

  await press('重置')
  await type('请输入标题', '爸爸&妈妈 100%')
  await press('查询')
  expect(document.querySelectorAll('.grid-row')).toHaveLength(1)
})

test('the categories of an article keep their names, in whichever form they come', async () => {
  const { records } = await open()
  const articles = records.collection('discoverArticles')
  const { id, articleTitle, articleTypeId, subTypeId } = articles.where({ articleTypeId: popularTypeId }).at(-2)!
  articles.patch(id, { articleTypeId: String(articleTypeId) as never, subTypeId: String(subTypeId) as never })
  await press('编辑', rowOf(articleTitle))
  const chosen = (label: string) => field(label, dialog()!).closest('.el-select')!.textContent
  expect(chosen('文章分类')).toContain('热门文章')
  expect(chosen('子分类')).not.toContain(String(subTypeId))
})
