import { reaches } from '@/common/roles'
import { loadDepartments } from '@/common/staff'
import { loadGroupStores, type GroupStore } from '@/common/stores'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import { departmentNodes, nodeOf, type PlaceNode } from '../organisation-panel/nodes'
import { loadStaff } from '../staff/staff.api'

/** A store that doesn't answer stands there by its name alone, and without a count. */
async function loadStoreNode({ id: storeId, storeName }: GroupStore): Promise<PlaceNode> {
  const [departments, staff] = await Promise.all([
    loadDepartments(storeId),
    loadStaff({ storeId, pageNumber: 1, pageSize: 1 }),
  ])
  if (!departments.ok || !staff.ok) return nodeOf({ storeId }, storeName ?? '')
  return nodeOf(
    { storeId },
    storeName ?? '',
    staff.data?.totalElements ?? 0,
    departmentNodes(storeId, departments.data),
  )
}

/** The group, those of its stores that the user may work in, and their departments. */
export async function loadGroupTree(): Promise<CallResult<PlaceNode[]>> {
  const stores = await loadGroupStores()
  if (!stores.ok) return { ...stores, reply: undefined }
  const children = await Promise.all(stores.data.filter(({ id }) => reaches(id)).map(loadStoreNode))
  const missing = children.filter(({ count }) => count === undefined).map(({ label }) => label)
  if (missing.length) toast.warning(`${missing.join('、')}的部门和人数没有加载出来`)
  const count = missing.length ? undefined : children.reduce((sum, store) => sum + store.count!, 0)
  return { ...stores, data: [{ key: 'group', label: '集团', count, children }] }
}

/** The nodes whose names hold the text, with all above and below them. */
export const narrowed = (nodes: PlaceNode[], text: string): PlaceNode[] =>
  nodes.flatMap((node) => {
    if (node.label.includes(text)) return node
    const children = narrowed(node.children, text)
    return children.length ? { ...node, children } : []
  })
