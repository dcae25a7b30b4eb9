import { listToTree } from '@/core/helpers/trees'
import type { StrategyCategory } from './strategies.api'

/** The categories of a stage below each other; the list stays as it is. */
export const categoryTree = (categories: readonly StrategyCategory[]): StrategyCategory[] =>
  listToTree(categories.map((category) => ({ ...category })))
