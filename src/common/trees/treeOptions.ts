// The trees that the services keep, as options of a cascader.

type Id = string | number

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

/** Channels that are switched off can't be chosen. */
export const toSelectableChannelOptions = (tree: ChannelNode[]) =>
  channelOptions(tree, ({ type, status }) => ({ disabled: String(type) === '0' || String(status) === '0' }))

interface OrganisationNode {
  id: Id
  name: string
  type: Id
  subList?: OrganisationNode[] | null
}
interface OrganisationOption {
  value: Id
  label: string
  type: Id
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
