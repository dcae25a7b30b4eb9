import { userInfo } from '@/core/session'

/** What single stores have asked to be different on their paper. */
export interface StoreForm {
  /** What the payment voucher calls the arrears. */
  arrearsLabel?: string
  /** A voucher's totals stand below its table. */
  hasTotalsApart?: boolean
  /** Vouchers of other income name who took the money in place of who sold. */
  namesTakerAsSeller?: boolean
}

const storeForms: Record<number, StoreForm> = {
  5179: { arrearsLabel: '尾款' },
  5762: { hasTotalsApart: true, namesTakerAsSeller: true },
}

export const storeForm = (): StoreForm => storeForms[Number(userInfo()?.storeId)] ?? {}
