/** The kinds of marketing activities. From the preview on, customers earn goods by inviting friends. */
export const activityKinds = {
  groupBuy: 1,
  enrolment: 3,
  pictures: 4,
  flashSale: 5,
  preview: 10,
  invitation: 11,
  film: 12,
  album: 14,
  support: 15,
  giftBox: 16,
  paidInvitation: 21,
} as const
export const activityStates = { running: '0', over: '1', toCome: '3' } as const

/** What the store found out of whoever signed up. */
export const signUpStates = { waiting: 0, valid: 1, invalid: 2 } as const
/** Whether the customer has been to the store and got what was paid for. */
export const salesStates = { open: 0, redeemed: 1 } as const

/** How far the goods are that customers ordered. */
export const shippingStates = { toMake: 0, toShip: 1, shipped: 2, received: 3 } as const
