import { beforeEach, expect, test } from 'vitest'
import { notOffered } from '@/core/request'
import { chooseFiles, field, flip, press, toasts, type } from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import CounterPage from './counter/CounterPage.vue'
import OrderTakingDesigner from './designer/OrderTakingDesigner.vue'
import SiteDesigner from './designer/SiteDesigner.vue'

let studio: Studio
/** It has no list of the first level, and doesn't tell how the site's switches stand. */
beforeEach(() => void (studio = openStudio()))

const names = () => [...document.querySelectorAll('.cover-card .name')].map(({ textContent }) => textContent.trim())

test('the first level comes from the tree: what lies below it is edited, itself it isn’t', async () => {
  await openScreen(OrderTakingDesigner)
  await press('成长纪念')
  expect(names()).toEqual(['零到一岁', '一到三岁', '三到六岁'])
  await press('隐藏')
  expect([toasts().at(-1), studio.sent('orderModule/edit')]).toEqual([notOffered, []])
  await press('编辑详情', document.querySelector('.cover-card')!)
  await type('分类标题', '第一年')
  await press('保存')
  const [module] = studio.records.collection('showcaseModules').where({ moduleName: '第一年' })
  expect([toasts().at(-1), module]).toEqual(['修改成功', expect.objectContaining({ status: 1, level: 2 })])
})

test('a new module is as deep as it was made, although only the tree tells it', async () => {
  await openScreen(OrderTakingDesigner)
  await press('添加模块')
  await type('模块标题', '四季')
  await type('标题英文', 'SEASONS')
  await press('下一步')
  await press('确定')
  for (const title of ['春天', '踏青']) {
    await press('添加分类')
    await chooseFiles('封面图', new File(['1'], `${title}.jpg`, { type: 'image/jpeg' }))
    await type('分类标题', title)
    await press('保存')
    await press('配置子级')
  }
  expect(document.querySelector('.settings')?.textContent).toContain('添加案例')
})

test('customers find the cases at the counter, with their pictures', async () => {
  const [record] = studio.records.collection('showcaseCases').where({ caseName: '抓周进行时' })
  await openScreen(CounterPage)
  for (const name of ['成长纪念', '零到一岁', '周岁照', '抓周进行时']) await press(name)
  const shown = [...document.querySelectorAll('.case-view img')].map((one) => one.getAttribute('src'))
  expect(shown).toContain(record!.pictureUrls[0])
  expect(toasts()).toEqual([])
})

test('the site’s switches begin as usual, and stand as they were turned', async () => {
  await openScreen(SiteDesigner)
  await press('我的')
  const states = () => ['显示报价', '允许下载图片', '必须绑定手机号'].map((text) => field(text).checked)
  expect(states()).toEqual([true, true, false])
  await flip('允许下载图片')
  expect([states(), toasts()]).toEqual([[true, false, false], ['设置成功']])
})
