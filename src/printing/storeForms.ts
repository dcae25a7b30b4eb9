import { userInfo } from '@/common/session'
import type { OrderFormKind } from './order-forms/orderSheet'

/** What single stores have asked to be different on their paper. */
export interface StoreForm {
  /** What the payment voucher, and the production sheet of the lists, call the arrears. */
  arrearsLabel?: string
  /** A voucher's totals stand below its table. */
  hasTotalsApart?: boolean
  /** Vouchers of other income name who took the money in place of who sold. */
  namesTakerAsSeller?: boolean
  /** The order forms that don't name the store's phone and address. */
  withoutStoreLine?: OrderFormKind[]
}

const storeForms: Record<number, StoreForm> = {
  388: { withoutStoreLine: ['child', 'wedding', 'service'] },
  499: { withoutStoreLine: ['wedding'] },
  5179: { arrearsLabel: '尾款' },
  5762: { hasTotalsApart: true, namesTakerAsSeller: true },
}

export const storeForm = (): StoreForm => storeForms[Number(userInfo()?.storeId)] ?? {}
