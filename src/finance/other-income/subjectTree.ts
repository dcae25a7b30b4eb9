import type { FlowCategory } from '@/common/reports'
import type { SubjectTrees } from './subjects.api'

/** A subject in the editor's tree. */
export interface SubjectNode {
  id: number
  label: string
  /** 1 for a root. */
  level: number
  /** Undefined for a root. */
  parent?: SubjectNode
  children: SubjectNode[]
}

function nodeOf({ id, categoryName, innerCategorys }: FlowCategory, parent?: SubjectNode): SubjectNode {
  const node: SubjectNode = { id, label: categoryName, level: (parent?.level ?? 0) + 1, parent, children: [] }
  node.children = (innerCategorys ?? []).map((inner) => nodeOf(inner, node))
  return node
}

/** The incomes, then the expenses. */
export const treeOf = ({ inFlowCategorys, outFlowCategorys }: SubjectTrees) =>
  [...inFlowCategorys, ...outFlowCategorys].map((root) => nodeOf(root))
