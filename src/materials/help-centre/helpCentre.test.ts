import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  flip,
  formErrors,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { usePlainEditor } from '@test/plainEditor'
import { openScreen, openStudio } from '@test/screen'
import HelpCentre from './HelpCentre.vue'

usePlainEditor()

const node = (label: string) =>
  [...document.querySelectorAll<HTMLElement>('.el-tree-node__content')].find(
    ({ textContent }) => textContent === label,
  )!
const article = () => document.querySelector('article')?.textContent
const read = (path: string) => expect.poll(() => document.body.textContent).toContain(path)

test('a store reads: by category, by search, and by a link', async () => {
  const { sent, go } = await openScreen(HelpCentre, { route: '/supportCenter?customerId=12' })
  expect(article()).toContain('第一次使用：五分钟认识首页')
  expect(document.querySelector('article video')).not.toBeNull()
  expect(document.body.textContent).not.toContain('添加帮助中心')

  node('客资与订单').click()
  await read('定金、尾款和退款分别在哪里登记')
  await type('搜索', '导入')
  await press('搜索')
  expect(sent('getListByCategoryIdB').at(-1)).toEqual({ title: '导入' })
  await press('照片导入很慢怎么办')
  expect(article()).toContain('网线')
  await go('/elsewhere')
  await go('/supportCenter?customerId=3')
  expect(article()).not.toContain('网线')
  expect(sent('getListByCategoryIdA')).toEqual([])
})

test('the content team adds, files, hides and deletes entries', async () => {
  const { sent, records } = await openScreen(HelpCentre, { as: '平台运营' })
  await press('添加帮助中心')
  await press('保存')
  expect(toasts().at(-1)).toBe('请添加内容')
  await type('正文', '<p>打开首页</p>')
  await press('保存')
  await expect.poll(formErrors).toEqual(['分类不能为空', '产品类别不能为空', '标题不能为空'])
  await type('标题：', '怎样换头像', dialog())
  await choose('产品类别:', '影楼管理', dialog())

  document.querySelector<HTMLElement>('.el-dialog .el-cascader input')!.click()
  await expect.poll(() => document.querySelector('.el-cascader-node')).not.toBeNull()
  const places = [...document.querySelectorAll('.el-cascader-node')]
  await click(places.find(({ textContent }) => textContent === '新手入门'))
  await press('保存')
  expect(cellsOf('怎样换头像')).toMatchObject({ 所属分类: '新手入门', 对应产品: '影楼管理' })

  await flip(rowOf('怎样换头像'))
  expect(records.collection('helpEntries').where({ title: '怎样换头像' })).toMatchObject([{ isShow: 0 }])
  await press('编辑', rowOf('第一次使用'))
  await type('标题：', '五分钟认识首页', dialog())
  await press('保存')
  expect(sent('updateHelpCenter').at(-1)).toMatchObject({ videos: '[{"imgUrl":"","videoId":1}]', categoryId1: 1 })
  await press('删除', rowOf('怎样换头像'))
  await pressInBox('确定')
  expect(() => rowOf('怎样换头像')).toThrow()
})

test('categories go three levels deep, and go with all below them once that is confirmed', async () => {
  const { records, sent } = await openScreen(HelpCentre, { as: '平台运营' })
  await press('添加帮助中心')
  await press('设置')
  await press('增加一级目录')
  await type('一级目录', '常见故障', dialog())
  await press('确认')
  expect(sent('addCategory')).toEqual([{ categoryName: '常见故障' }])

  const inDialog = (label: string) =>
    [...dialog()!.querySelectorAll<HTMLElement>('.el-tree-node__content')].find(
      ({ textContent }) => textContent === label,
    )!
  await press('增加')
  inDialog('收款与退款').click()
  await expect.poll(() => dialog()!.querySelector<HTMLButtonElement>('.save')!.disabled).toBe(true)
  inDialog('客资与订单').click()
  await press('删除', dialog())
  await pressInBox('确定')
  const left = records
    .collection('helpCategories')
    .all()
    .map(({ categoryName }) => categoryName)
  expect(left).not.toContain('收款与退款')
  expect(records.collection('helpEntries').where({ title: '如何录入一条新客资' })).toEqual([])
})

test('an edit keeps films that can’t be played yet, and reads the product in any form', async () => {
  const { records, sent } = openStudio({ as: '平台运营' })
  const entries = records.collection('helpEntries')
  const { id, title, productType } = entries.all().find(({ videos }) => videos.includes('videoId'))!
  const videos = '[{"imgUrl":"","videoId":1},{"imgUrl":"","videoId":987}]'
  entries.patch(id, { videos, productType: String(productType) as never })
  await openScreen(HelpCentre)
  await type('搜索', title)
  await press('搜索')
  await press('编辑', rowOf(title))
  expect(field('产品类别', dialog()!).closest('.el-select')!.textContent).toContain('影楼管理')
  await type('标题：', '五分钟', dialog())
  await press('保存')
  expect(sent('updateHelpCenter')).toMatchObject([{ videos }])
})
