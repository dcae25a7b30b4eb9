/** The `status` of a flow: what it is. */
export const flowStatus = {
  earnest: 1,
  rest: 2,
  late: 3,
  recharge: 4,
  cardPayment: 5,
  cardRefund: 6,
  whole: 7,
  deposit: 10,
  otherIncome: 11,
  otherExpense: 12,
  middle: 15,
  middleRefund: 16,
  earlyRefund: 17,
  lateRefund: 18,
  otherRefund: 19,
} as const

/** By `collectionTypeId`: how much of its services a middle payment pays. */
export const middleKinds = { whole: 15, earnest: 20, rest: 21 } as const
/** By `collectedTypeId`: what an add-on sale is. */
export const saleKinds = { secondSale: 3, shootingService: 15 } as const
/** By `collectionTypeId`: when in an order's course a card was charged. */
export const rechargeKinds = { earlyRecharge: 41, addOnRecharge: 42 } as const

export const auditStates = { open: 0, passed: 1, rejected: 2 } as const

/** The posts that earn, by `clerkType`. */
export const sharePosts = {
  taker: 1,
  secondTaker: 2,
  photographer: 3,
  photoAssistant: 4,
  dresser: 5,
  dresserAssistant: 6,
  guidance: 7,
  guidanceAssistant: 8,
  beginner: 9,
  selector: 10,
  refiner: 11,
  lookRefiner: 12,
  designer: 13,
  lookDesigner: 14,
  service: 15,
  secondPhotographer: 16,
  secondDresser: 17,
  secondGuidance: 18,
  secondSelector: 19,
} as const

/** How far the operator has come with what a store wants paid out. */
export const cashStates = { waiting: 0, underWay: 1, refused: 2, arrived: 3, failed: 4 } as const
