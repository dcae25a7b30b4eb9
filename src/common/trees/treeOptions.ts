// The trees that the services keep, as options of a cascader.

type Id = string | number

export interface TreeNode {
  id: Id
  name: string
  type?: Id | null
  subList?: this[] | null
}

/** Among the stores and departments of an organisation; not every service tells. Elsewhere the number says something else. */
const isPerson = ({ type }: TreeNode) => Number(type ?? 2) === 2
const hasBelow = ({ subList }: TreeNode) => !!subList?.length

/**
 * A tree whose leaves are chosen: these have no list, in whichever form the service tells that nothing is below them, and
 * no branch is empty. A department's id would pass for a person's, a big class's for a channel's.
 */
export function withoutEmptyBranches<Node extends TreeNode>(tree: readonly Node[], of?: 'staff'): Node[] {
  const isFlat = !tree.some(hasBelow)
  const prune = (nodes: readonly Node[], isLeaf: (node: Node) => boolean): Node[] =>
    nodes.flatMap((node) => {
      if (!hasBelow(node)) return isLeaf(node) ? { ...node, subList: undefined } : []
      const subList = prune(node.subList as Node[], of ? isPerson : () => true)
      return subList.length ? { ...node, subList } : []
    })
  return prune(tree, of ? isPerson : () => isFlat)
}

interface ChannelNode {
  id: Id
  name: string
  type?: Id
  status?: Id
  subList?: ChannelNode[] | null
}
type ChannelOption = {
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

const withoutEmptyList = (node: ChannelNode): ChannelNode => (hasBelow(node) ? node : { ...node, subList: undefined })

/** Channels that are switched off can't be chosen, nor big classes without channels. */
export const toSelectableChannelOptions = (tree: ChannelNode[]) =>
  channelOptions(
    tree.map((bigClass) => ({ ...bigClass, subList: bigClass.subList?.map(withoutEmptyList) })),
    ({ type, status }) => ({ disabled: String(type) === '0' || String(status) === '0' }),
  ).map((bigClass) => (bigClass.children?.length ? bigClass : { ...bigClass, disabled: true }))

interface OrganisationNode {
  id: Id
  name: string
  type?: Id
  subList?: OrganisationNode[] | null
}
interface OrganisationOption {
  value: Id
  label: string
  type?: Id
  children?: OrganisationOption[]
}

export function toOrganisationOptions(tree: OrganisationNode[]): OrganisationOption[] {
  return tree.map(({ id, name, type, subList }) => ({
    value: id,
    label: name,
    type,
    ...(subList?.length && { children: toOrganisationOptions(subList) }),
  }))
}

interface CategoryNode {
  id: Id
  categoryName: string
  children?: CategoryNode[] | null
}
type CategoryOption = {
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

interface Place {
  value?: unknown
  label?: string
  children?: Place[]
}

/** Chosen places that are gone stay in their tree: what filters a list can be seen, and taken away. */
export function withGone<Option extends Place>(options: Option[], paths: Id[][]): Option[] {
  // while the options are on their way, nobody can say that one is gone
  return options.length ? withPlaces(options, paths) : options
}

function withPlaces<Option extends Place>(options: Option[], paths: Id[][]): Option[] {
  const below = new Map<Id, Id[][]>()
  for (const [first, ...rest] of paths)
    if (first !== undefined) below.set(first, [...(below.get(first) ?? []), ...(rest.length ? [rest] : [])])
  const gone = [...below.keys()].filter((id) => !options.some(({ value }) => value === id))
  return [...options, ...gone.map((value) => ({ value, label: '已停用' }) as Option)].map((option) => {
    const wanted = below.get(option.value as Id)
    return wanted?.length ? { ...option, children: withPlaces(option.children ?? [], wanted) } : option
  })
}
