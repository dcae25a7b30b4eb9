/** A card number that was given to a form: no other form gets it. */
interface IssuedNumber {
  id: number
  cardNumber: string
}

/** A store's own kind of recharge. */
interface ChargeType {
  id: number
  storeId: number
  chargeType: string
}

/** A class or label that holders are given at return visits. */
export interface HolderMark {
  id: number
  storeId: number
  type: number
  value: string
}

interface ReturnVisit {
  id: number
  memberId: number
  clerkName: string
  createTime: string
  markIds: number[]
  returnVisit: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    issuedCardNumbers: IssuedNumber
    chargeTypes: ChargeType
    holderMarks: HolderMark
    returnVisits: ReturnVisit
  }
}
