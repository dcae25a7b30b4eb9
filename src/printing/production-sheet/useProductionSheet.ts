import type { RoundKey } from '@/common/rounds/round'
import { useAnswer } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { loadConfirmInfo } from './productionSheet.api'

/** Whole and ready to print; only the products with their pictures, ready to print; whole, to be looked at. */
export type ProductionForm = 'print' | 'pictures' | 'view'

interface ProducedRound extends RoundKey {
  arrears?: number | string | null
  /** The name of its kind of service, for the title. */
  orderType?: string | null
  beginnerStoreId?: number
}

/**
 * Shows what is to be made of a round, as the server has it now, until the user closes it.
 *
 *     const openProductionSheet = useProductionSheet()
 *     await openProductionSheet(row, 'view')
 */
export function useProductionSheet() {
  const open = useAnswer(() => import('./ProductionSheet.vue'))
  return async ({ orderId, growNum, arrears, orderType, beginnerStoreId }: ProducedRound, form: ProductionForm) => {
    const result = await whileBusy(() => loadConfirmInfo(orderId, growNum))
    if (result.ok)
      await open({ info: result.data ?? {}, form, arrears, orderTypes: orderType, storeId: beginnerStoreId })
  }
}
