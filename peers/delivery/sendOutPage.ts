import { productStates } from '../../facts/orders'
import type { SendOutRow } from '../../src/delivery/send-out/sendOut.api'
import { isWithin, today } from '../kernel/days'
import { ok, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { soldProducts, listedProducts, type FoundProduct } from './productList'

const isThisMonth = (moment: string) => moment.startsWith(today().slice(0, 7))

/** By `searchRadio`. */
const quickFilters: Partial<Record<string, (product: FoundProduct) => boolean>> = {
  1: ({ sendedTime }) => isThisMonth(sendedTime),
  2: ({ productStatus }) => productStatus === productStates.sent || productStatus === productStates.reworked,
  3: ({ returnedTime }) => isThisMonth(returnedTime),
}

/** The products that the send-out confirmation's query asks for, with the names that only it has for some fields. */
export function sendOutPage(call: Call<object>) {
  const found = filterRows(soldProducts(call, {}), call.body, {
    msg: ({ order }, text: string) => mentions(text, order.orderNum, order.customerName, order.customerMobile),
    beginOrderTime: ({ order }, start: string) => isWithin(order.openOrderTime, start, ''),
    endOrderTime: ({ order }, end: string) => isWithin(order.openOrderTime, '', end),
    seryName: ({ order }, name: string) => order.seryName === name,
    productType: ({ productTypeId }, id: unknown) => productTypeId === Number(id),
    searchRadio: (product, code: string) => quickFilters[code]?.(product) ?? true,
  })
  const page = pageOf(found, call.body)
  const content = listedProducts(call, page.content).map((row) => ({
    ...row,
    createTime: row.openOrderTime,
    appointmentTakedTime: row.bookingPickUp,
    isdone: row.isBack,
    istaked: row.isTaked,
  }))
  return ok({ ...page, content: content satisfies SendOutRow[] })
}
