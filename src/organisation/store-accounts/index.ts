import { useAnswer } from '@/core/blocks'

/** The staff of any store, for the operator: `openAccounts({ store })`. */
export const useStoreAccounts = () => useAnswer(() => import('./StoreAccounts.vue'))
