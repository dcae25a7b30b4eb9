import { yuan } from '../../kernel/money'

/** What an order brings on average. */
export const averagePrice = (income: number, orders: number) => (orders ? yuan(Math.round(income / orders)) : 0)
