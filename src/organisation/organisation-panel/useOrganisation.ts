import { computed, reactive, type Ref } from 'vue'
import { signedInUser } from '@/common/session'
import { useDepartments, useRoles } from '@/common/staff'
import { useList } from '@/core/blocks'
import { loadUserGroups } from '../units/units.api'
import { departmentNodes, nodeOf, type PlaceNode } from './nodes'

/** The departments, user groups and roles of the user's store, each as a tree below the store. */
export function useOrganisation(staffTotal: Ref<number>) {
  const { storeId, storeName } = signedInUser()
  const departments = useDepartments()
  const groups = useList(() => loadUserGroups(storeId))
  const roles = useRoles()

  const ofDepartments = () => departmentNodes(storeId, departments.items)
  const ofGroups = () =>
    groups.rows.map(({ id, groupName, count }) => nodeOf({ storeId, groupId: id }, groupName, count))
  const ofRoles = () => roles.items.map(({ id, name, count }) => nodeOf({ storeId, roleId: id }, name, count))
  const tree = (...kinds: (() => PlaceNode[])[]) =>
    computed(() => [
      nodeOf(
        { storeId },
        storeName,
        staffTotal.value,
        kinds.flatMap((nodes) => nodes()),
      ),
    ])

  return reactive({
    storeId,
    units: tree(ofDepartments, ofGroups),
    departments: tree(ofDepartments),
    groups: tree(ofGroups),
    roles: tree(ofRoles),
    all: tree(ofDepartments, ofGroups, ofRoles),
    loading: computed(() => departments.loading || groups.loading || roles.loading),
    reload: () => Promise.all([departments.reload(), groups.reload(), roles.reload()]),
  })
}

export type Organisation = ReturnType<typeof useOrganisation>
