import { expect, test } from 'vitest'
import { optionsOf, press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { catalogueScreens } from './routes'

const shown = () => document.body.textContent
const isMasked = () => document.querySelector('[aria-busy=true]') !== null

test.each<[string, string, Record<string, unknown>, string]>([
  ['no reply to the package list', '/priceManage', { 'sery/list': null, getStoreAllSeryTypeList: null }, '暂无数据'],
  ['no packages and no counts', '/priceManage', { 'sery/list': { pages: null, seryCount: null } }, '销售套系(0)'],
  [
    'a draft without lists',
    '/productLine/addProduct',
    {
      getBeforeSave: { imgUrls: null, seryServiceTypes: null, seryGrowScenics: [{ growNum: 1, seryScenics: null }] },
      getSeryTypeList: null,
    },
    '添加景点',
  ],
  ['no categories', '/productList', { getProductCategory: { categoryList: null, productTypes: null } }, '添加产品'],
])('null stands for an empty list: %s', async (_title, route, replies, text) => {
  const { answer } = openStudio()
  for (const [path, data] of Object.entries(replies)) answer(path, { code: 1, data })
  await openScreen(catalogueScreens, { route })
  await expect.poll(shown).toContain(text)
  expect(shown()).not.toContain('加载失败')
  expect(isMasked()).toBe(false)
})

test('重新加载 also loads the choices that failed with the package', async () => {
  const { refuse, records } = openStudio()
  const allow = ['getSeryById', 'getSeryTypeList'].map((path) => refuse(path, '服务维护中'))
  const { id } = records.collection('packages').all()[0]!
  await openScreen(catalogueScreens, { route: `/productLine/modificationProduct/${id}` })
  await expect.poll(shown).toContain('重新加载')
  for (const undo of allow) undo()
  await press('重新加载')
  expect(await optionsOf('套系类型')).toContain('满月百天')
})
