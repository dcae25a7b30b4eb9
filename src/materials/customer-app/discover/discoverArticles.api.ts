import { contentPlatform } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { withLists } from '@/core/request'

type Id = number | ''
export const noOrYes = codeTable([
  { code: 0, text: '否' },
  { code: 1, text: '是' },
])

export interface ArticleForm {
  id: Id
  articleTypeId: Id
  subTypeId: Id
  labelIdList: number[]
  articleTitle: string
  coverUrl: string
  articleIntroduction: string
  isBanner: 0 | 1
  isHot: 0 | 1
  /** Travels with the record. */
  isScroll: 0 | 1
  articleDetail: string
}

export interface DiscoverArticle extends Pick<ArticleForm, 'articleTitle' | 'coverUrl' | 'isBanner' | 'isHot'> {
  id: number
  articleType: string | null
  subType: string | null
  createTime: string
  publishTime: string | null
  readingVolume: number
  status: string | number
}

export interface ArticleQuery {
  articleTitle: string
  isBanner: 0 | 1 | ''
  isHot: 0 | 1 | ''
  discoverTypeId: Id
  subTypeId: Id
}

export interface DictEntry {
  id: number
  value: string
}

export const loadArticles = (query: ArticleQuery & PageRequest) =>
  contentPlatform.get<Page<DiscoverArticle>>('studio/discover/list', {
    ...query,
    articleTitle: encodeURIComponent(query.articleTitle),
  })
/** As the form's selects have them. */
const fields = { articleTypeId: 'number', subTypeId: 'number' } as const
export const loadArticle = async (id: number) =>
  withLists(
    await contentPlatform.get<ArticleForm>(`studio/discover/detail/${id}`, undefined, { fields }),
    'labelIdList',
  )
export const saveArticle = (form: ArticleForm) => contentPlatform.post('studio/discover/save', form)
export const publishArticle = (id: number, status: string) =>
  contentPlatform.post(`studio/discover/updateStatus/${id}/${status}`)
export const deleteArticle = (id: number) => contentPlatform.get(`studio/discover/delete/${id}`)

const loadDict = (path: string) => contentPlatform.get<DictEntry[]>(path)
export const loadTypes = () => loadDict('studio/sorvane/dict/discoreArticle')
export const loadSubTypes = (typeId: Id) => loadDict(`studio/sorvane/dict/child/${typeId}`)
export const loadLabels = () => loadDict('studio/super/dict/getData?dictType=1&code=ABOUT_LABEL')
