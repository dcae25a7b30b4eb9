import { openPlatform } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export const postKinds = codeTable([
  { code: 1, text: '动态', color: 'primary' },
  { code: 4, text: '成长报告', color: 'success' },
])
export const postStates = codeTable([
  { code: 1, text: '正常', color: 'success' },
  { code: 2, text: '已屏蔽', color: 'info' },
])

interface SentPost {
  /** Posts and reports are numbered apart. */
  contentId: number
  contentType: number
  nickname: string
  storeName: string
  createtime: string
  telephone: string
  contentDesc: string
  pictureNum: number
  status: number
}

export interface PostQuery {
  storeName: string
  userName: string
  contentType: number | ''
}

const rowOf = (sent: SentPost) => ({ ...sent, id: `${sent.contentType}-${sent.contentId}` })
export type CustomerPost = ReturnType<typeof rowOf>

export const loadPosts = async (query: PostQuery & PageRequest<'list'>) =>
  mapData(
    await openPlatform.anyCode.post<Page<SentPost, 'list'> | null>('quenby/content/list', query),
    (page): Page<CustomerPost, 'list'> => ({ list: (page?.list ?? []).map(rowOf), total: page?.total ?? 0 }),
  )
