import type { RoundKey } from '@/common/rounds/round'
import { useAnswer } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { notSent } from '@/core/request'
import { loadAgreed, loadConfirmInfo } from './productionSheet.api'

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
    const [sheet, agreed] = await whileBusy(() =>
      Promise.all([loadConfirmInfo(orderId, growNum), form === 'view' ? loadAgreed(orderId, growNum) : notSent]),
    )
    if (!sheet.ok) return
    const info = { ...sheet.data, refinerCount: agreed.ok ? agreed.data?.refinerCount : undefined }
    await open({ info, form, arrears, orderTypes: orderType, storeId: beginnerStoreId })
  }
}
