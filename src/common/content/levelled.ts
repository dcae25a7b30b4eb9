import { listToTree } from '@/core/helpers/trees'

/** A category of two levels; one at the top holds others. */
export interface LevelledCategory {
  id: number
  categoryName: string
  parentId: number
  level: number | string
  sort: number
}

export interface LevelledForm {
  id: number | ''
  level: number
  categoryName: string
  /** Of second-level categories only. */
  parentId: number | ''
  sort: number | ''
}

/** The categories below each other; the list stays as it is. */
export const categoryTree = <Category extends LevelledCategory>(categories: readonly Category[]) =>
  listToTree(categories.map((category) => ({ ...category })))
