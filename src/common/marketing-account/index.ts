import { useAnswer } from '@/core/blocks'

export {
  bindMarketingAccount,
  isOfficeAccount,
  keepMarketingAccount,
  managesMarketing,
  marketingPagesToken,
} from './marketingAccount'

/** `if (await bindAccount()) …`: the user has an account of the marketing service now. */
export const useAccountBinding = () => useAnswer(() => import('./AccountBinding.vue'))
