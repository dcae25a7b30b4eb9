import type { Area } from '../../common/area'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { appDictTypes } from '../customer-app/records'

const directory = '素材'
const mostRelated = 6

const published = ({ collection }: Studio) => collection('discoverArticles').where({ status: '1' }).toReversed()

/** The first two categories of the customers' articles are for the staff too. */
const dictionary = route('post', 'product/dict/findArticleDict', 'everybody', ({ collection }) => {
  const entriesBelow = (parentId: number) =>
    collection('dictEntries').where({ dictType: appDictTypes.articleType, parentId })
  return ok(entriesBelow(0).map((category) => ({ ...category, childMap: entriesBelow(category.id) })))
})

/** What `sorvane/findCurriculum` finds to read. */
export function findArticles(call: Call) {
  const articles = published(call).filter(({ articleTypeId }) => articleTypeId === call.body.id)
  return filterRows(
    articles,
    { ...call.body, childId: call.body.childId || '' },
    {
      childId: ({ subTypeId }, part: number) => subTypeId === part,
      key: ({ articleTitle, articleIntroduction }, key: string) => mentions(key, articleTitle, articleIntroduction),
    },
  )
}

const platformEndpoints = [
  route('get', 'studio/discover/popular/:id', 'everybody', (call) => {
    const article = published(call).find(({ id }) => id === Number(call.params.id))
    if (!article) return refuse('该文章不存在或已下架')
    call.collection('discoverArticles').patch(article.id, { readingVolume: article.readingVolume + 1 })
    const related = published(call).filter(
      ({ id, articleTypeId }) => id !== article.id && articleTypeId === article.articleTypeId,
    )
    return ok({ article, articleList: related.slice(0, mostRelated) })
  }),
]

export const reading: Area = {
  name: 'reading',
  menu: [
    { directory, name: '行业新闻', url: '/industryNews', roles: 'everybody' },
    { directory, name: '热门文章', url: '/popularArticles', roles: 'everybody' },
  ],
  endpoints: { erpApi: [dictionary], openPlatform: platformEndpoints },
}
