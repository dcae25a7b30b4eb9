import { categoryTypes } from '../../../facts/content'
import type { Studio } from '../../kernel/records'

/** Under what the contents of one kind are filed. The operator keeps them for all stores. */
export interface ContentCategory {
  id: number
  /** 0 at the top; posters have further levels. */
  parentId: number
  categoryName: string
  categoryType: (typeof categoryTypes)[keyof typeof categoryTypes]
  iconUrl: string
  /** The icon once it was clicked. */
  iconActivateUrl: string
  sort: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    contentCategories: ContentCategory
  }
}

export const categoryNameOf = ({ collection }: Studio, id: unknown) =>
  collection('contentCategories').find(id)?.categoryName ?? null

export const categoriesOf = ({ collection }: Studio, categoryType: ContentCategory['categoryType']) =>
  collection('contentCategories')
    .where({ categoryType })
    .toSorted((one, other) => one.sort - other.sort)
