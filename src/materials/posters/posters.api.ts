import { contentPlatform } from '@/common/apis'
import type { contentAudits } from '@/common/content'
import type { CodeOf, Page, PageRequest } from '@/core/blocks'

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
  contentPlatform.post<Page<Poster>>('studio/poster/findByParams', withCategoryIds(query))
export const loadPosterCategories = () => contentPlatform.get<PosterCategory[]>('studio/poster/category')
export const savePoster = (form: PosterForm) => contentPlatform.post('studio/poster/save', withCategoryIds(form))
export const auditPoster = (id: number, auditStatus: '1' | '2') =>
  contentPlatform.post('studio/poster/updateAuditStatus', { id, auditStatus, selectedCategory: [] })
export const deletePoster = (id: number) => contentPlatform.del(`studio/poster/del/${id}`)
