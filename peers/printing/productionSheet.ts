import type { ConfirmInfo, ProducedProduct } from '../../src/printing/production-sheet/productionSheet.api'
import { ok, route } from '../kernel/endpoint'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { storeCustomerOf } from '../orders/document/orderInfo'
import { findRound, orderGone } from '../orders/findOrders'
import { factsOf, orderRow, type RoundFacts } from '../orders/orderRow'
import { keyOf, type OrderProduct } from '../orders/records'
import { flowStatus } from '../payments/records'
import { signatureOf } from './signatures'

interface Picks extends Pick<
  ConfirmInfo,
  'ruDiImgs' | 'ruCeImgs' | 'addPickCount' | 'selectNum' | 'totalNum' | 'remark'
> {
  of: (product: OrderProduct) => Pick<ProducedProduct, 'images' | 'videos' | 'imgNum'>
}

/** What the customer has picked. The studio keeps no photos of shootings, so nothing is. */
const picksOf = (_: Studio, { order, round }: RoundFacts): Picks => ({
  of: () => ({ images: [], videos: [], imgNum: 0 }),
  ruDiImgs: [],
  ruCeImgs: [],
  addPickCount: 0,
  selectNum: 0,
  totalNum: round.originalPhotoNum || 0,
  remark: order.remark,
})

export const productionSheetEndpoints = [
  route('post', 'sorvane/selectedFilm/getConfirmInfo', (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const facts = factsOf(call, round)
    const { fineLook, designLook } = facts
    const row = orderRow(call, round, facts)
    const { storeName, customerName, customerMobile, arrangeNum, seryName, seryPrice, clerkName, photographer } = row
    const { dresser, guidance, selectner, photographerUploadDate, selectFinishDate, bookingPickUp } = row
    const { of, ...picks } = picksOf(call, facts)
    const recharges = call
      .collection('flows')
      .where(keyOf(round))
      .filter(({ status, cancelStatus }) => status === flowStatus.recharge && cancelStatus !== 1)
    const lineOf = ({
      productName,
      pNumber,
      productNum,
    }: Pick<OrderProduct, 'productName' | 'pNumber' | 'productNum'>) => ({ productName, pNumber, productNum })
    const { provinceName, cityName, countryName, address } = storeCustomerOf(facts.customer)
    return ok({
      ...{ storeName, customerName, customerMobile, arrangeNum, seryName, seryPrice, clerkName, photographer },
      ...{ dresser, guidance, selectner, photographerUploadDate, selectFinishDate, bookingPickUp },
      ...picks,
      babyName: row.relaName,
      addPickPrice: row.afterReceivables,
      chargePrice: yuan(sumOf(recharges, ({ received }) => cents(received))),
      lookRefinerStartDate: fineLook?.arrangeStartDate,
      lookRefinerEndDate: fineLook?.arrangeEndDate,
      lookDesignerStartDate: designLook?.arrangeStartDate,
      lookDesignerEndDate: designLook?.arrangeEndDate,
      productImgs: facts.products.map((product) => ({ ...lineOf(product), remark: product.remark, ...of(product) })),
      orderServices: facts.services.map(lineOf),
      storeCustomer: { provinceName, cityName, countryName, address },
      printInstructions: call.store.productionInstructions,
      sealUrl: call.collection('stores').find(row.storeId)!.sealUrl,
      customerConfirmSelectContentUrl: signatureOf(call, round, 'select'),
      customerConfirmRefinerUrl: signatureOf(call, round, 'lookRefiner'),
      customerConfirmDesignerUrl: signatureOf(call, round, 'lookDesigner'),
    } satisfies ConfirmInfo)
  }),
]
