import { useAnswer } from '@/core/blocks'

export { remarkSteps } from './remarks.api'

/**
 * The remarks of an order, to read and to add to.
 *
 *     const showRemarks = useRemarks()
 *     await showRemarks({ row, status: remarkSteps.design })
 */
export const useRemarks = () => useAnswer(() => import('./RemarksDialog.vue'))
