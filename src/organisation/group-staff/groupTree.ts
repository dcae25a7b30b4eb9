import { reaches } from '@/common/roles'
import { loadDepartments } from '@/common/staff'
import { loadGroupStores, type GroupStore } from '@/common/stores'
import { mapData, type CallResult } from '@/core/request'
import { departmentNodes, nodeOf, type PlaceNode } from '../organisation-panel/nodes'
import { loadStaff } from '../staff/staff.api'

async function loadStoreNode({ id: storeId, storeName }: GroupStore): Promise<CallResult<PlaceNode>> {
  const [departments, staff] = await Promise.all([
    loadDepartments(storeId),
    loadStaff({ storeId, pageNumber: 1, pageSize: 1 }),
  ])
  if (!staff.ok) return { ...staff, reply: undefined }
  return mapData(departments, (tree) =>
    nodeOf({ storeId }, storeName ?? '', staff.data?.totalElements ?? 0, departmentNodes(storeId, tree)),
  )
}

/** The group, those of its stores that the user may work in, and their departments. */
export async function loadGroupTree(): Promise<CallResult<PlaceNode[]>> {
  const stores = await loadGroupStores()
  if (!stores.ok) return { ...stores, reply: undefined }
  const children: PlaceNode[] = []
  for (const node of await Promise.all(stores.data.filter(({ id }) => reaches(id)).map(loadStoreNode))) {
    if (!node.ok) return { ...node, reply: undefined }
    children.push(node.data)
  }
  const count = children.reduce((sum, store) => sum + (store.count ?? 0), 0)
  return mapData(stores, () => [{ key: 'group', label: '集团', count, children }])
}

/** The nodes whose names hold the text, with all above and below them. */
export const narrowed = (nodes: PlaceNode[], text: string): PlaceNode[] =>
  nodes.flatMap((node) => {
    if (node.label.includes(text)) return node
    const children = narrowed(node.children, text)
    return children.length ? { ...node, children } : []
  })
