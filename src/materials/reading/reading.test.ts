import { expect, test } from 'vitest'
import { click, press, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import ArticleDetail from './ArticleDetail.vue'
import IndustryNews from './IndustryNews.vue'
import PopularArticles from './PopularArticles.vue'

const titles = () => [...document.querySelectorAll('li strong')].map(({ textContent }) => textContent)
const marked = () => document.querySelector('[aria-selected=true]')?.textContent?.trim()

test('tabs and words narrow the news; a click opens the article', async () => {
  const { sent, at } = await openScreen(IndustryNews)
  const start = { id: 2252, childId: 0, storeId: 1, loginType: '2', type: 1 }
  expect([marked(), sent('findCurriculum')]).toEqual(['影楼经营', [start]])
  expect(titles()).toContain('今年的相框更轻了：秋季展会见闻')
  await type('请输入关键字进行搜索', '淡季')
  await press('影楼经营')
  expect(titles()).toEqual(['淡季的三家影楼：他们把时间花在了哪里'])
  expect(sent('findCurriculum').at(-1)).toMatchObject({ id: 2252, childId: expect.any(Number), key: '淡季' })
  await press('行业动态')
  expect(titles()).toEqual([])
  expect(document.querySelector('.el-carousel')).toBeNull()
  await type('请输入关键字进行搜索', '')
  await press('搜索')
  expect([marked(), 'key' in sent('findCurriculum').at(-1)!]).toEqual(['行业动态', false])
  await click(document.querySelector('li strong'))
  expect(at()).toMatch(/^\/articlDetile\?id=\d+$/)
})

test('popular articles come from the services of the store', async () => {
  const { requests } = await openScreen(PopularArticles)
  expect(titles()).toContain('把周末留给一张全家福')
  const paths = requests.map(({ path }) => path)
  expect(paths).toEqual(
    expect.arrayContaining(['/erpApi/product/dict/findArticleDict', '/storeApi/sorvane/findCurriculum']),
  )
})

test('a related article is read in place', async () => {
  const { records } = openStudio()
  const { id } = records.collection('discoverArticles').where({ articleTitle: '把周末留给一张全家福' })[0]!
  const { at } = await openScreen(ArticleDetail, { route: `/articlDetile?id=${id}` })
  const title = () => document.querySelector('article h1')?.textContent
  expect(title()).toBe('把周末留给一张全家福')
  await press('一本相册要走过多少双手')
  expect([title(), at()]).toEqual(['一本相册要走过多少双手', `/articlDetile?id=${id}`])
})
