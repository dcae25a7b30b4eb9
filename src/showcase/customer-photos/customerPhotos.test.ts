import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  opens,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import CustomerPhotos from './CustomerPhotos.vue'

const picture = (name: string) => new File([name], `${name}.png`, { type: 'image/png' })

test('new photos come first in the order of their type, and without copies', async () => {
  const { sent, records } = await openScreen(CustomerPhotos)
  await press('添加客片')
  await press('设置', dialog())
  expect(toasts().at(-1)).toBe('请先选择客片风格！')
  await choose('客片类型', '周岁派对', dialog())
  await type('标题', '年年', dialog())
  await press('设置', dialog())
  await opens('果果抓周')
  await press('下移年年', dialog())
  await press('确定', dialog())
  await type('标题', '年年一岁', dialog())
  await press('确定')
  expect(toasts().at(-1)).toBe('请先补全信息')
  await chooseFiles('图片组', picture('a'), picture('b'))
  await press('确定')

  expect(sent('sampleShare/create')[0]).toMatchObject({ thumbnailUrls: '[null,null]', waterUrls: '[null,null]' })
  const { type: party } = records.collection('sampleShares').where({ sampleTitle: '年年一岁' })[0]!
  const titles = records
    .collection('sampleShares')
    .where({ type: party })
    .toSorted((one, other) => one.sort - other.sort)
  expect(titles.map(({ sampleTitle }) => sampleTitle)).toEqual(['糯米的一岁生日会', '年年一岁', '果果抓周'])
})

test('an edit sends back what it doesn’t show, and keeps hidden photos hidden', async () => {
  const { records } = await openScreen(CustomerPhotos)
  const photos = () => records.collection('sampleShares').where({ storeId: 1, status: 0 })[0]!
  const before = photos()
  await press('编辑', rowOf(before.sampleTitle))
  await type('标题', '兄弟俩', dialog())
  await press('确定')
  expect(photos()).toEqual({ ...before, sampleTitle: '兄弟俩' })
  expect(cellsOf('兄弟俩')).toMatchObject({ 客片类型: '亲子全家福', 客片风格: '复古胶片' })
})

test('each store brings the types into its own order, and deletes only its own', async () => {
  const { refuse } = await openScreen(CustomerPhotos)
  await press('添加客片')
  // a question closes the list
  const openList = () => click(field('客片类型', dialog()))
  await openList()
  const entries = () => [...document.querySelectorAll('.entry .name')].map(({ textContent }) => textContent)
  const first = entries()
  await press(`下移${first[0]}`)
  expect(entries().slice(0, 2)).toEqual([first[1], first[0]])
  expect(document.querySelector(`[aria-label="删除${first[0]}"]`)).toBeNull()
  const allow = refuse('sampleShare/list', '没有权限')
  await press('删除周岁派对')
  await expect.poll(() => document.body.textContent).toContain('暂时查不到')
  await pressInBox('取消')
  allow()
  await openList()
  await press('删除周岁派对')
  await expect.poll(() => document.body.textContent).toContain('该类型下还有 2 组客片')
  await pressInBox('确定')
  await openList()
  expect(entries()).toContain(first[1])
  expect(entries()).not.toContain('周岁派对')
})
