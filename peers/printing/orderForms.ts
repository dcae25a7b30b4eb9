import type { OrderPrintRecord, PrintedSpot } from '../../src/printing/order-forms/orderForms.api'
import { orderPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { factsOf, orderRow } from '../common/orders/orderRow'
import type { OrderProduct } from '../common/orders/records'
import { phoneFor } from '../common/organisation/phones'
import { ok, route } from '../kernel/endpoint'
import { orderInfoOf } from '../orders/document/orderInfo'
import { signatureOf } from './signatures'

const productText = ({ productName, pNumber, productNum }: OrderProduct) =>
  `${productName}${pNumber && `（${pNumber}）`} ×${productNum}`

export const orderFormEndpoints = [
  route('post', 'sorvane/erpOrder/newPrintOrders', orderPages, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const facts = factsOf(call, round)
    const row = orderRow(call, round, facts)
    // the form names all rounds, so its amounts are those of the whole order
    const { babys, orderGrowScenics, orderGrowServices, receivables, arrears } = orderInfoOf(call, facts.order)
    const store = call.collection('stores').find(row.storeId)!
    const products = facts.products.map(productText).join('；')
    const { arrangeNum, storeName, customerName, customerMobile, customerSex, seryName, clerkName, serviceTypeId } = row
    const { originalPhotoNum, refinedNum, ruDi, pNumber, photographerDate, selectDate, marryDate, marryDateSolar } = row
    return ok({
      customerMobile: phoneFor(call, customerMobile),
      arrangeNum,
      storeName,
      customerName,
      customerSex,
      seryName,
      clerkName,
      serviceTypeId,
      originalPhotoNum,
      refinedNum,
      ruDi,
      pNumber,
      photographerDate,
      selectDate,
      marryDate,
      marryDateSolar,
      babys,
      orderGrowServices,
      receivables,
      arrears,
      // in the order's document, a round without spots has a bare entry for its counts
      orderGrowScenics: orderGrowScenics.map(({ orderScenics }) => ({
        orderScenics: orderScenics.filter((spot) => 'id' in spot) as PrintedSpot[],
      })),
      createTime: row.openOrderTime,
      storePhone: store.phone,
      storeAddress: store.address,
      orderGrowProducts: products,
      productTexts: products,
      signUrl: signatureOf(call, round, 'order'),
      printInstructions: store.orderInstructions,
    } satisfies OrderPrintRecord)
  }),
]
