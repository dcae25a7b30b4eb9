/** Money beside the orders. The two roots stay, and the service knows them by these ids. */
export const entryKinds = {
  income: {
    name: '其他收入',
    title: '其他收入录入',
    columnType: 49,
    list: 'otherOrderList',
    exports: 'exportOtherOrders',
    sent: { type: '1', categoryId: 12, categoryName: '其他收入', status: 11 },
  },
  expense: {
    name: '其他支出',
    title: '其他支出录入',
    columnType: 50,
    list: 'getOtherPaymentList',
    exports: 'exportOtherPayment',
    sent: { type: '2', categoryId: 13, categoryName: '其他支出', status: 12 },
  },
} as const
export type EntryKind = keyof typeof entryKinds
