/** Where a store lets its money go. */
export interface PayoutAccount {
  id: number
  storeId: number
  /** "1" a bank card, "0" an Alipay account. */
  type: string
  realName: string
  bankName: string
  /** The card's number, or the name of the Alipay account. */
  bankCard: string
  bankSubbranch: string
}

/** What a store takes out of its online money. It keeps its account as it was then. */
export interface Withdrawal {
  id: number
  storeId: number
  /** Who asked for it. */
  clerkId: number
  cashAmount: number
  cashAccountId: number
  realName: string
  bankName: string
  bankCard: string
  bankSubbranch: string
  /** One of `cashStates`. */
  cashStatus: number
  /** Why the auditor said no. */
  refusalReasons: string
  /** Why the payout failed. */
  wxRefusalReasons: string
  createTime: string
  /** 0 until somebody has decided. */
  auditorId: number
  auditTime: string
}

export const blankDecision = { refusalReasons: '', wxRefusalReasons: '', auditorId: 0, auditTime: '' }

declare module '../../kernel/records' {
  interface RecordKinds {
    payoutAccounts: PayoutAccount
    withdrawals: Withdrawal
  }
}
