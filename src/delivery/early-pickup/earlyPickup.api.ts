import { erpApi } from '@/common/apis'
import type { OrderRow } from '@/common/order-lists'
import type { Page } from '@/core/blocks'
import { mapData } from '@/core/request'

export interface EarlyPickupRow extends OrderRow {
  productType: string
  productName: string
}

/** `seryName` is the text that is searched for. */
export const blankEarlyQuery = () => ({ storeId: '', name: '', seryName: '', beginTime: '' })

export const loadEarlyPickups = async (query: ReturnType<typeof blankEarlyQuery>) =>
  mapData(
    await erpApi.anyCode.post<{ orderData: Page<EarlyPickupRow> } | null>('/sorvane/Report', query),
    (reply) => reply?.orderData,
  )
