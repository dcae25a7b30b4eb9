import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { callApi, post, openPlatform } from '@/core/request'

export const postKinds = codeTable([
  { code: 1, text: '动态', color: 'primary' },
  { code: 4, text: '成长报告', color: 'success' },
])
export const postStates = codeTable([
  { code: 1, text: '正常', color: 'success' },
  { code: 2, text: '已屏蔽', color: 'info' },
])

export interface CustomerPost {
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

export const loadPosts = (query: PostQuery & PageRequest<'list'>) =>
  callApi<Page<CustomerPost, 'list'>>(openPlatform, post('quenby/content/list', query))
