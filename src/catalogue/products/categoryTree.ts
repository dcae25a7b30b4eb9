import { unfiledCategory, type ProductCategories } from '@/common/products'

/** A category, or a type below it. */
export interface CategoryNode {
  id: number
  label: string
  children?: CategoryNode[]
}

export const categoryTree = ({ categoryList, productTypes }: ProductCategories): CategoryNode[] => [
  ...categoryList.map(({ id, categoryName, productTypes: types }) => ({
    id,
    label: categoryName,
    children: types.map((type) => ({ id: type.productTypeId, label: type.productType })),
  })),
  {
    id: unfiledCategory,
    label: '未分类(此类目里面的内容可自由拖动至其他项目)',
    children: productTypes.map(({ id, value }) => ({ id, label: value })),
  },
]

/** A node as the tree control hands it over. */
export interface TreeNode {
  level: number
  data: object
  parent: TreeNode | null
}

export const entryOf = ({ data }: TreeNode) => data as CategoryNode
export const isCategory = ({ level }: TreeNode) => level === 1
/** The category itself, or the one of a type. */
export const categoryOf = (node: TreeNode) => entryOf(isCategory(node) ? node : node.parent!)
export const isUnfiled = (node: TreeNode) => categoryOf(node).id === unfiledCategory

/** Types go into a category or before another type. Categories stay, and a filed type never becomes unfiled again. */
export function canDrop(dragged: TreeNode, target: TreeNode, place: 'prev' | 'inner' | 'next') {
  if (isCategory(dragged)) return false
  if (isCategory(target)) return place === 'inner' && !isUnfiled(target)
  return place === 'prev' && (!isUnfiled(target) || isUnfiled(dragged))
}
