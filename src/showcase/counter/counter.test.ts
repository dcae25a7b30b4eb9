import { expect, test } from 'vitest'
import { click, press, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import CounterPage from './CounterPage.vue'

const names = () =>
  [...document.querySelectorAll('.home-page strong, .cover-card .name')].map(({ textContent }) => textContent.trim())
const caseView = () => document.querySelector<HTMLElement>('.case-view')
const addresses = (selector: string) =>
  [...caseView()!.querySelectorAll<HTMLImageElement>(selector)].map((one) => one.getAttribute('src'))

/** Not every service tells the modules of the first level, or collects cases. */
const beyond = [
  'orderModule/getFirstList data(*)',
  'orderCollect/getCollectList data(*)',
  'orderCollect/addCollect',
  'orderCollect/delCollect',
]

test('customers get what is shown and nothing else, and a page seen once stays while services are away', async () => {
  const { records, sent, hold, refuse } = await openScreen(CounterPage, { beyond })
  expect(names()).toEqual(['风格案例', '最新客照', '成长纪念'])
  await press('成长纪念 GROWING UP')
  expect(names()).toEqual(['零到一岁', '一到三岁'])
  await press('一到三岁')
  await press('学步日记')
  expect(names()).toEqual(['摇摇晃晃去冒险'])
  const queries = [...sent('getFirstList'), ...sent('getOrderModuleByParentId'), ...sent('getCaseByModuleId')]
  expect(queries.filter((query) => 'status' in (query as object))).toEqual([])

  const allow = refuse('getOrderModuleByParentId', '服务繁忙')
  await press('返回')
  expect(names()).toEqual(['学步日记', '亲子时光'])
  allow()
  const answer = hold('getOrderModuleByParentId')
  await press('返回')
  expect(names()).toEqual(['零到一岁', '一到三岁'])
  await answer()

  // the manager changes things between two customers
  const { id } = records.collection('showcaseModules').where({ moduleName: '一到三岁' })[0]!
  records.collection('showcaseModules').patch(id, { status: 0 })
  const first = records.collection('showcaseModules').where({ moduleName: '风格案例' })[0]!
  records.collection('showcaseModules').patch(first.id, { status: 0 })
  await press('回到首页')
  expect(names()).toEqual(['最新客照', '成长纪念'])
  const late = hold('getOrderModuleByParentId')
  await press('成长纪念 GROWING UP')
  expect(names()).toEqual(['零到一岁'])
  await late()
  expect(toasts()).toEqual([])
})

test('a case opens as its module says, with films first where it wants so, and fetches the next pictures', async () => {
  const studio = openStudio({ beyond })
  const { collection } = studio.records
  const [record] = collection('showcaseCases').where({ caseName: '抓周进行时' })
  collection('showcaseCases').patch(record!.id, { sortType: 2 })
  await openScreen(CounterPage, { beyond })
  for (const name of ['成长纪念 GROWING UP', '零到一岁', '周岁照', '抓周进行时']) await press(name)
  expect(caseView()!.querySelector('li')!.querySelector('video')).not.toBeNull()
  expect(addresses('li img')).toEqual(record!.pictureUrls.slice(0, 2))
  await press('多图平铺')
  expect(addresses('.tiles img')).toEqual(record!.pictureUrls)
  await press('放大第 3 张')
  expect(addresses('li img')).toContain(record!.pictureUrls[3])
  await press('返回')
  expect(addresses('.tiles img')).toHaveLength(record!.pictureUrls.length)
  await press('返回')
  expect(caseView()).toBeNull()
})

test('a case is collected once in a class; only staff with the right take it out', async () => {
  const { records, loseAnswer } = openStudio({ as: '前台', beyond, keepsKeys: false })
  await openScreen(CounterPage, { beyond })
  const collected = () => {
    const [record] = records.collection('showcaseCases').where({ caseName: '糖糖三岁纪念' })
    return records.collection('collections').where({ caseId: record!.id })
  }
  await press('最新客照 LATEST PHOTOS')
  await press('糖糖三岁纪念')
  await press('收藏')
  loseAnswer('addCollect')
  await press('场景参考')
  expect(collected()).toMatchObject([{ clerkId: 2 }])
  const ticked = caseView()!.querySelector<HTMLButtonElement>('[aria-pressed=true]')!
  expect([ticked.textContent.trim(), ticked.disabled]).toEqual(['场景参考', true])
  await press('返回')
  await press('收藏夹')
  const drawer = document.querySelector('.collected-cases')!
  expect(drawer.textContent).toContain('糖糖三岁纪念')
  expect(drawer.querySelector('.out')).toBeNull()

  records.collection('clerks').patch(2, { orderSystemDelScheme: 1 })
  await press('关闭')
  await press('收藏夹')
  await click(drawer.querySelector('[aria-label="取消收藏糖糖三岁纪念"]'))
  expect(collected()).toEqual([])
})
