import { erpApi } from '@/common/apis'
import { onShelf } from '@facts/codes'

/** A package type with its packages, or one of these. */
export type PackageNode = {
  id: number
  seryLabel: string
  children?: PackageNode[] | null
}

const path = '/product/sery/getStoreAllSeryTypeList'

/** The packages that can be ordered: the own store's, or those of another one of its group. */
export const loadPackagesIn = (storeId?: number) =>
  erpApi.get<PackageNode[] | null>(path, { shelfState: onShelf, storeId })
export const loadPackageTree = () => loadPackagesIn()

/** Also those that were taken off the shelf. */
export const loadWholePackageTree = () => erpApi.get<PackageNode[] | null>(path, undefined, { quiet: true })

type Branch = Omit<PackageNode, 'children'> & { children?: Branch[] }

/** For a cascader: a package type without packages ends the tree. */
export const withoutEmptyLevels = (nodes: PackageNode[]): Branch[] =>
  nodes.map(({ children, ...node }) => (children?.length ? { ...node, children: withoutEmptyLevels(children) } : node))

/** For a `TreeChoice`: the packages below their types. */
export const packageBranches = (types: readonly PackageNode[]) =>
  types.map(({ id, seryLabel, children }) => ({
    id,
    name: seryLabel,
    subList: (children ?? []).map((sold) => ({ id: sold.id, name: sold.seryLabel })),
  }))
