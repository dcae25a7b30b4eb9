import type { Entry } from './otherIncome.api'

/** Which income a dialog is about. */
export const incomeFacts = (order: Entry) => ({
  单号: order.serialNumber,
  付款人: [order.customerName, order.mobile].filter(Boolean).join(' '),
  科目: [order.categoryName2, order.categoryName3].filter(Boolean).join(' / '),
})
