import { ref } from 'vue'
import { signedInUser } from '@/common/session'
import { loadRoles, reloadRoles, type Role } from '@/common/staff'
import { runDelete, usePagedList, type Loss } from '@/core/blocks'
import { mapData } from '@/core/request'
import { loadStaff } from '../staff/staff.api'
import { useRoleDialog } from './dialogs'
import { deleteRole, shareRoles } from './roles.api'

export function useRoleList() {
  const { storeId, storeName } = signedInUser()
  const list = usePagedList({
    load: loadRoles,
    defaults: () => ({ roleName: '' }),
  })
  /** The others are default roles: their rights can be changed, but they can't be deleted or shared. */
  const isOwn = (role: Role) => Number(role.storeId) === storeId

  const openRole = useRoleDialog()
  async function edit(role?: Role) {
    if (await openRole({ roleId: role?.id })) await list.reload()
  }

  /** Whoever has the role would be left without its rights. */
  const holdersOf = async ({ id }: Role): Loss =>
    mapData(await loadStaff({ storeId, roleId: id, pageNumber: 1, pageSize: 1 }), (holders) => {
      const count = holders?.totalElements
      return count ? `还有 ${count} 名员工使用该角色，不能删除` : undefined
    })
  const remove = (role: Role) =>
    runDelete({
      rule: () => holdersOf(role),
      send: () => deleteRole(role.id),
      okText: true,
      after: () => Promise.all([list.reload(), reloadRoles()]),
    })

  const ticked = ref<Role[]>([])
  const isCover = ref<0 | 1>(0)
  const share = (roles: Role[], storeIds: number[]) =>
    shareRoles({
      storeIds,
      roleIds: roles.map(({ id }) => id),
      isCover: isCover.value,
      originStoreId: storeId,
      originStoreName: storeName,
    })

  return { list, isOwn, edit, remove, ticked, isCover, share }
}
