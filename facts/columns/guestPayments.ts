import { orderColumns, serviceColumns } from './orders'

const shown =
  `orderNum customerName growNum arrears receivables received seryName serviceName customerMobile beforeArrears
  centerArrears afterArrears deposit refundAmount clerkName openOrderTime orderStatus`.split(/\s+/)

/** One set serves both lists. */
export const guestPaymentColumns = orderColumns(shown, {
  ...serviceColumns,
  centerArrears: '中期欠款',
  deposit: '押金',
  refundAmount: '已退款',
})
