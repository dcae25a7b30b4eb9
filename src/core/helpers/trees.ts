export type TreeNode<Item> = Item & {
  children?: TreeNode<Item>[]
  /** From 1. */
  depth?: number
}

/**
 * Hangs records that name their parents below them and returns the roots. The list is put in the order of `sort`; records
 * without one come last.
 */
export function listToTree<Item extends { sort?: unknown }>(
  list: Item[],
  idKey = 'id' as keyof Item,
  parentKey = 'parentId' as keyof Item,
) {
  const nodes = list as TreeNode<Item>[]
  const place = ({ sort }: Item) => (sort == null || Number.isNaN(Number(sort)) ? Number.MAX_VALUE : Number(sort))
  nodes.sort((a, b) => place(a) - place(b))
  const byId = new Map(nodes.map((node) => [String(node[idKey]), node]))

  const parentOf = (node: TreeNode<Item>) =>
    String(node[parentKey]) === String(node[idKey]) ? undefined : byId.get(String(node[parentKey]))
  /** Records that are their own ancestors would be reached from no root, so they are roots. */
  function isBelowItself(node: TreeNode<Item>) {
    const passed = new Set<TreeNode<Item>>()
    let above = parentOf(node)
    while (above && above !== node && !passed.has(above)) {
      passed.add(above)
      above = parentOf(above)
    }
    return above === node
  }

  const roots = nodes.filter((node) => {
    const parent = parentOf(node)
    if (!parent || isBelowItself(node)) return true
    ;(parent.children ??= []).push(node)
    return false
  })
  noteDepths(roots, 1)
  return roots
}

function noteDepths<Item>(nodes: TreeNode<Item>[], depth: number) {
  for (const node of nodes) {
    node.depth = depth
    noteDepths(node.children ?? [], depth + 1)
  }
}
