import { useAnswer } from '@/core/blocks'

/** `if (await moveService({ service: row })) reload()` */
export const useServiceTime = () => useAnswer(() => import('./ServiceTimeDialog.vue'))
