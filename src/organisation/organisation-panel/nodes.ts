import type { Department } from '@/common/staff'

/** A store, or one department, user group or role in it. */
export interface Place {
  storeId: number
  departmentId?: number
  groupId?: number
  roleId?: number
}

export interface PlaceNode {
  key: string
  label: string
  /** Its staff, where the service counts them. */
  count?: number
  /** None for a node that only gathers others. */
  place?: Place
  children: PlaceNode[]
}

export const keyOf = ({ storeId, departmentId, groupId, roleId }: Place) =>
  [storeId, departmentId, groupId, roleId].join('/')

export const isWholeStore = (place: Place) => keyOf(place) === keyOf({ storeId: place.storeId })

export const nodeOf = (place: Place, label: string, count?: number, children: PlaceNode[] = []): PlaceNode => ({
  key: keyOf(place),
  label,
  count,
  place,
  children,
})

export const departmentNodes = (storeId: number, departments?: readonly Department[] | null): PlaceNode[] =>
  (departments ?? []).map(({ id, departmentName, count, departmentList }) =>
    nodeOf({ storeId, departmentId: id }, departmentName, count, departmentNodes(storeId, departmentList)),
  )

/** The nodes from the top down to the one with this key; none if it isn't there. */
export function pathTo(nodes: readonly PlaceNode[], key: string): PlaceNode[] {
  for (const node of nodes) {
    const below = pathTo(node.children, key)
    if (node.key === key || below.length) return [node, ...below]
  }
  return []
}

/** Where somebody who is added to a place begins: its store by name, and its department from the top one down. */
export function beginningIn(nodes: readonly PlaceNode[], place: Place) {
  const path = pathTo(nodes, keyOf(place))
  return {
    storeName: path.find((node) => node.place && isWholeStore(node.place))?.label,
    departmentIds: path.flatMap((node) => node.place?.departmentId ?? []),
  }
}
