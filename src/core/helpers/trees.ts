type Id = string | number

export type TreeNode<Item> = Item & {
  children?: TreeNode<Item>[]
  /** Depth, from 1. */
  _level?: number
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

  return nodes.filter((node) => {
    const parent = parentOf(node)
    if (!parent || isBelowItself(node)) return true
    parent._level ??= 1
    node._level = parent._level + 1
    ;(parent.children ??= []).push(node)
    return false
  })
}

interface ChannelNode {
  id: Id
  name: string
  type?: Id
  status?: Id
  subList?: ChannelNode[] | null
}
interface ChannelOption {
  value: Id
  label: string
  status?: Id
  disabled?: boolean
  children?: ChannelOption[]
}

function channelOptions(tree: ChannelNode[], leaf: (node: ChannelNode) => Partial<ChannelOption>): ChannelOption[] {
  return tree.map((node) => ({
    value: node.id,
    label: node.name,
    ...(node.subList ? { children: channelOptions(node.subList, leaf) } : leaf(node)),
  }))
}

export const toChannelOptions = (tree: ChannelNode[]) => channelOptions(tree, ({ status }) => ({ status }))

/** Channels that are switched off can't be chosen. */
export const toSelectableChannelOptions = (tree: ChannelNode[]) =>
  channelOptions(tree, ({ type, status }) => ({ disabled: String(type) === '0' || String(status) === '0' }))

interface OrganizationNode {
  id: Id
  name: string
  type: Id
  subList?: OrganizationNode[] | null
}
interface OrganizationOption {
  value: Id
  label: string
  type: Id
  children?: OrganizationOption[]
}

export function toOrganizationOptions(tree: OrganizationNode[]): OrganizationOption[] {
  return tree.map(({ id, name, type, subList }) => ({
    value: id,
    label: name,
    type,
    ...(subList?.length && { children: toOrganizationOptions(subList) }),
  }))
}

interface CategoryNode {
  id: Id
  categoryName: string
  children?: CategoryNode[] | null
}
interface CategoryOption {
  value: Id
  label: string
  children?: CategoryOption[]
}

export function toCategoryOptions(tree: CategoryNode[]): CategoryOption[] {
  return tree.map(({ id, categoryName, children }) => ({
    value: id,
    label: categoryName,
    ...(children?.length && { children: toCategoryOptions(children) }),
  }))
}

interface NamedNode {
  name: string
  list?: NamedNode[]
}
type LabelledNode = NamedNode & { label: string; children?: LabelledNode[] }

/** Gives every node of a menu tree the fields that the tree control reads. Changes the nodes in place. */
export function mapTreeLabels(tree: NamedNode[]): LabelledNode[] {
  return tree.map((node) =>
    Object.assign(node, { label: node.name }, node.list && { children: mapTreeLabels(node.list) }),
  )
}
