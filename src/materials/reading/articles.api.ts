import { erpApi, contentPlatform, storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { mapData, type Api } from '@/core/request'
import type { ReadingSource } from './readingSource'

export interface ArticleCard {
  id: number
  coverUrl: string
  articleTitle: string
  articleIntroduction: string | null
}

interface ArticleGroup {
  id: number
  /** The page's tabs. */
  childMap: { id: number; parentId: number; value: string }[] | null
}

/** A group of articles, or with a `childId` one of its tabs. */
export interface ArticlePlace {
  id: number
  childId: number
}

/** The tabs of one group of the article dictionary; the groups are known by their order alone. */
export async function loadArticleTabs(group: number, service: Api = contentPlatform) {
  const asked = { storeId: signedInUser().storeId, dictTypeList: [], codeList: [] }
  return mapData(await service.anyCode.post<ArticleGroup[]>('product/dict/findArticleDict', asked), (groups) => {
    const found = groups?.[group]
    const start: ArticlePlace | undefined = found && { id: found.id, childId: 0 }
    const tabs = (found?.childMap ?? []).map(({ id, parentId, value }) => ({
      name: value,
      place: { id: parentId, childId: id },
    }))
    return { start, tabs }
  })
}

const articlesOf = (group: number, dictionary: Api, articles: Api): ReadingSource<ArticleCard, ArticlePlace> => ({
  tabs: () => loadArticleTabs(group, dictionary),
  async items(place, { keyword: key }) {
    const { storeId, loginType } = signedInUser()
    const query = { ...place, storeId, loginType, type: 1, key }
    const found = await articles.anyCode.post<{ content: ArticleCard[] | null }>('sorvane/findCurriculum', query)
    return mapData(found, ({ content }) => content)
  },
})

export const industryNews = articlesOf(0, contentPlatform, contentPlatform)
export const popularArticles = articlesOf(1, erpApi, storeApi)

interface ArticlePage {
  article: Pick<ArticleCard, 'articleTitle' | 'articleIntroduction'> & { articleDetail: string | null }
  /** Related ones. */
  articleList: Omit<ArticleCard, 'articleIntroduction'>[] | null
}
export const loadArticle = (id: number | string) => contentPlatform.get<ArticlePage>(`studio/discover/popular/${id}`)
