import { computed } from 'vue'
import { useRoles } from '@/common/staff'
import { choicesOf } from '@/core/blocks'

/** The roles that a plan can be for. */
export function useRoleChoices() {
  const roles = useRoles()
  const roleChoices = computed(() => choicesOf(roles.items, 'name', 'id'))
  const roleName = (id: unknown) => roles.items.find((role) => role.id === id)?.name ?? ''
  return { roleChoices, roleName }
}
