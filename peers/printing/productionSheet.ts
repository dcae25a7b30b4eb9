import { fixedProducts } from '../../facts/codes'
import { flowStatus } from '../../facts/money'
import type { ConfirmInfo, ProducedProduct } from '../../src/printing/production-sheet/productionSheet.api'
import { orderPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { factsOf, orderRow, type RoundFacts } from '../common/orders/orderRow'
import { keyOf, type OrderProduct } from '../common/orders/records'
import { phoneFor } from '../common/organisation/phones'
import { isVoided } from '../common/payments/records'
import { foldersOfNamesakes, pickFigures, selectionOf } from '../common/selection/copies'
import { agreedAt } from '../common/selection/records'
import { ok, route, type Call } from '../kernel/endpoint'
import { cents, sumOf, yuan } from '../kernel/money'
import { storeCustomerOf } from '../orders/document/orderInfo'
import { photoRow } from '../stages/mediaRows'
import { narrowed } from '../stages/photoLists'
import { signatureOf } from './signatures'

interface Picks extends Pick<
  ConfirmInfo,
  'ruDiImgs' | 'ruCeImgs' | 'addPickCount' | 'selectNum' | 'totalNum' | 'remark'
> {
  of: (product: OrderProduct) => Pick<ProducedProduct, 'images' | 'videos' | 'imgNum'>
}

/** What the customer has picked. */
function picksOf(call: Call, { order, round }: RoundFacts): Picks {
  const selection = selectionOf(call, round)
  const folderOf = foldersOfNamesakes(call, round)
  function pickedFor(detailId: number) {
    const { photos, videos } = narrowed(selection, ({ detailIds }) => detailIds.includes(detailId))
    return {
      images: photos.map((photo) => {
        const { id: imgId, imgName, remark: imgRemark, offlineThumbnail2, thumbnailUrl2 } = photoRow(call, photo)
        return { imgId, imgName, imgRemark, offlineThumbnail2, thumbnailUrl2, folder: folderOf(photo) }
      }),
      videos: videos.map(({ id, videoName, remark }) => ({ imgId: id, videoName, remark })),
      imgNum: photos.length,
    }
  }
  const { selectNum, addPickCount, totalNum } = pickFigures(call, round)
  return {
    of: ({ id }) => pickedFor(id),
    ruDiImgs: pickedFor(fixedProducts.ruDi).images,
    ruCeImgs: pickedFor(fixedProducts.ruCe).images,
    addPickCount,
    selectNum,
    totalNum: totalNum || round.originalPhotoNum || 0,
    remark: agreedAt(call, round).tSorvaneRemarks || order.remark,
  }
}

export const productionSheetEndpoints = [
  route('post', 'sorvane/selectedFilm/getConfirmInfo', orderPages, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const facts = factsOf(call, round)
    const { fineLook, designLook } = facts
    const store = call.collection('stores').find(facts.order.storeId)!
    const row = orderRow(call, round, facts)
    const { storeName, customerName, customerMobile, arrangeNum, seryName, seryPrice, clerkName, photographer } = row
    const { dresser, guidance, selectner, photographerUploadDate, selectFinishDate, bookingPickUp } = row
    const { of, ...picks } = picksOf(call, facts)
    const recharges = call
      .collection('flows')
      .where(keyOf(round))
      .filter((flow) => flow.status === flowStatus.recharge && !isVoided(flow))
    const lineOf = ({
      productName,
      pNumber,
      productNum,
    }: Pick<OrderProduct, 'productName' | 'pNumber' | 'productNum'>) => ({ productName, pNumber, productNum })
    const { provinceName, cityName, countryName, address } = storeCustomerOf(facts.customer)
    return ok({
      customerMobile: phoneFor(call, customerMobile),
      storeName,
      customerName,
      arrangeNum,
      seryName,
      seryPrice,
      clerkName,
      photographer,
      dresser,
      guidance,
      selectner,
      photographerUploadDate,
      selectFinishDate,
      bookingPickUp,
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
      printInstructions: store.productionInstructions,
      sealUrl: store.sealUrl,
      customerConfirmSelectContentUrl: signatureOf(call, round, 'select'),
      customerConfirmRefinerUrl: signatureOf(call, round, 'lookRefiner'),
      customerConfirmDesignerUrl: signatureOf(call, round, 'lookDesigner'),
    } satisfies ConfirmInfo)
  }),
]
