import { isWithin, today } from '../kernel/days'
import { filterRows } from '../kernel/lists'
import type { ProductRow } from './productList'
import { productStates } from './progress'

const isThisMonth = (moment: string) => moment.startsWith(today().slice(0, 7))

/** By `searchRadio`. */
const quickFilters: Partial<Record<string, (row: ProductRow) => boolean>> = {
  1: ({ sendedTime }) => isThisMonth(sendedTime),
  2: ({ productStatus }) => productStatus === productStates.sent || productStatus === productStates.reworked,
  3: ({ returnedTime }) => isThisMonth(returnedTime),
}

/** The products that the send-out confirmation's query asks for, with the names that only it has for some fields. */
export const sendOutRows = (products: ProductRow[], query: object) =>
  filterRows(products, query, {
    msg: (row, text: string) => [row.orderNum, row.customerName, row.customerMobile].some((own) => own.includes(text)),
    beginOrderTime: ({ openOrderTime }, start: string) => isWithin(openOrderTime, start, ''),
    endOrderTime: ({ openOrderTime }, end: string) => isWithin(openOrderTime, '', end),
    seryName: ({ seryName }, name: string) => seryName === name,
    productType: ({ productTypeId }, id: unknown) => productTypeId === Number(id),
    searchRadio: (row, code: string) => quickFilters[code]?.(row) ?? true,
  }).map((row) => ({
    ...row,
    createTime: row.openOrderTime,
    appointmentTakedTime: row.bookingPickUp,
    isdone: row.isBack,
    istaked: row.isTaked,
  }))
