import { useAnswer } from '@/core/blocks'

/** `if (await openUnit({ storeId })) …` adds a department or a user group; with `kind` and `unit` it edits one. */
export const useUnitDialog = () => useAnswer(() => import('./UnitDialog.vue'))
