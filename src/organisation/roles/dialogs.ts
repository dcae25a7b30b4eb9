import { useAnswer } from '@/core/blocks'

/** `if (await openRole({ roleId })) …`; without an id it adds a role. */
export const useRoleDialog = () => useAnswer(() => import('./RoleDialog.vue'))
/** `if (await openRights({ person: row })) …` */
export const useStaffRightsDialog = () => useAnswer(() => import('./StaffRightsDialog.vue'))
