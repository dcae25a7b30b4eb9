import type { contentAudits } from '@/common/content'
import type { CodeOf, Page, PageRequest } from '@/core/blocks'
import { callApi, get, post, contentPlatform } from '@/core/request'

export interface PosterForm {
  id: number | ''
  posterName: string
  url: string
  /** The ids of the categories that lead to the chosen one, from the top. */
  selectedCategory: number[]
}

export interface Poster {
  id: number
  posterName: string
  url: string
  createTime: string
  auditStatus: number
  categoryId1: number | null
  categoryId2: number | null
}

interface PosterCategory {
  id: number
  parentId: number
  categoryName: string
  sort: number
}

export interface PosterQuery {
  auditStatus: CodeOf<typeof contentAudits>
  selectedCategory: number[]
}

/** A poster keeps the first two levels of its category. */
const withCategoryIds = <T extends { selectedCategory: number[] }>(fields: T) => {
  const [categoryId1, categoryId2] = fields.selectedCategory
  return { ...fields, categoryId1, categoryId2 }
}

export const loadPosters = (query: PosterQuery & PageRequest) =>
  callApi<Page<Poster>>(contentPlatform, post('studio/poster/findByParams', withCategoryIds(query)))
export const loadPosterCategories = () => callApi<PosterCategory[]>(contentPlatform, get('studio/poster/category'))
export const savePoster = (form: PosterForm) =>
  callApi(contentPlatform, post('studio/poster/save', withCategoryIds(form)))
export const auditPoster = (id: number, auditStatus: '1' | '2') =>
  callApi(contentPlatform, post('studio/poster/updateAuditStatus', { id, auditStatus, selectedCategory: [] }))
export const deletePoster = (id: number) =>
  callApi(contentPlatform, { url: `studio/poster/del/${id}`, method: 'delete' })
