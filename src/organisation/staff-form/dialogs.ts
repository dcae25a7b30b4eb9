import { useAnswer } from '@/core/blocks'

/** `if (await openStaff({ definition, storeId, personId })) …`; without a `personId` it adds somebody. */
export const useStaffDialog = () => useAnswer(() => import('./StaffDialog.vue'))
