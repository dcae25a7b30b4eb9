import { computed } from 'vue'
import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { useDepartments, type Department, type PickedPerson } from '@/common/staff'
import { useLoaded, useShown } from '@/core/blocks'
import { mapData } from '@/core/request'

/** Only the user's own account tells it. Where a service keeps that back, it decides by itself. */
const loadMayLead = async ({ clerkId, storeId }: { clerkId: number; storeId: number }) =>
  mapData(
    await storeApi.get<{ model: { isManager?: number | null } }>(
      `sorvane/StoreClerk/edit/${clerkId}/${storeId}`,
      undefined,
      { quiet: true },
    ),
    ({ model }) => model.isManager !== 0,
  )

const withBelow = (departments: readonly Department[]): Department[] =>
  departments.flatMap((department) => [department, ...withBelow(department.departmentList ?? [])])

/**
 * Whom the user may reward and fine: whoever sees the records of all, everybody else in the store; the head of a
 * department, its other staff. To see what colleagues got is no right to give it.
 */
export function useKeeping() {
  const { can } = useShown()
  const { clerkId, storeId, departmentId } = signedInUser()
  const departments = useDepartments()
  const keepsAll = computed(() => can('staffSystem_seeWhole'))
  const seesDepartment = computed(() => can('staffSystem_seeDepartment') && departmentId > 0)
  const mayLead = useLoaded(() => loadMayLead({ clerkId, storeId }), {
    when: () => !keepsAll.value && seesDepartment.value,
  })
  const ownDepartments = computed(() =>
    withBelow(withBelow(departments.items).filter(({ id }) => id === departmentId)).map(({ id }) => id),
  )

  const isOwn = ([employee]: readonly PickedPerson[]) => employee?.clerkId === clerkId
  function faultOf(employee: readonly PickedPerson[]) {
    if (isOwn(employee)) return '不能奖罚自己'
    const isInSight = keepsAll.value || employee.every((one) => ownDepartments.value.includes(one.departmentId ?? 0))
    return isInSight ? undefined : '只能奖罚本部门的员工'
  }
  const isKeeper = computed(
    () => keepsAll.value || (seesDepartment.value && !mayLead.loading && mayLead.record !== false),
  )
  return { isKeeper, isOwn, faultOf }
}
