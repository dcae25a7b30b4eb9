import { contentPlatform } from '@/common/apis'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { omit } from '@/core/helpers/omit'
import * as codes from '@facts/content'

export const categoryTypes = codeTable(codes.categoryTypes, {
  article: '文章',
  poster: '海报',
  video: '视频',
  imageText: '图文',
})
type CategoryType = CodeOf<typeof categoryTypes>
export const hasIcons = (type: CategoryType) => !categoryTypes.is(type, 'article')
/** Only categories of posters have others below them. */
export const isTree = (type: CategoryType) => categoryTypes.is(type, 'poster')

export interface Category {
  id: number
  /** 0 at the top. */
  parentId: number
  categoryName: string
  categoryType: CategoryType
  iconUrl: string | null
  /** Shown once the icon was clicked. */
  iconActivateUrl: string | null
  createTime: string
  sort: number
}

export interface CategoryForm extends Omit<Category, 'id' | 'createTime' | 'sort'> {
  id: number | ''
  parentName: string
}

export interface CategoryQuery {
  categoryName: string
  categoryType: CategoryType
}

export const loadCategories = (query: CategoryQuery & PageRequest) =>
  contentPlatform.post<Page<Category>>('studio/category/list', query)
export const loadCategory = (id: number, how?: { quiet: boolean }) =>
  contentPlatform.get<Category>(`studio/category/detail/${id}`, undefined, how)
export const saveCategory = (form: CategoryForm) =>
  contentPlatform.post(`studio/category/${form.id === '' ? 'save' : 'update'}`, omit(form, 'parentName'))
export const deleteCategory = (id: number) => contentPlatform.get(`studio/category/delete/${id}`)
