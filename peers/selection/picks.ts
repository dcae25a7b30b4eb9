import { fixedProducts } from '../../facts/codes'
import { photoStages } from '../../facts/photos'
import { selectionStaff } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { blankOrderProduct, keyOf, roundOf, type RoundKey } from '../common/orders/records'
import {
  foldersOfNamesakes,
  pick,
  pickFigures,
  putAside,
  selectionOf,
  unpick,
  type MediaKind,
} from '../common/selection/copies'
import { whyClosed } from '../common/selection/reopening'
import type { Media } from '../common/stages/records'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { whyUnseen, withMedia } from '../stages/photoChanges'
import { narrowed } from '../stages/photoLists'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'
import { path } from './path'

/** 入底 and 入册, then the round's products, each with what is picked into it. */
export function productsWithPicks(studio: Studio, key: RoundKey) {
  const { ruDi, ruCe } = roundOf(studio, key)!
  const selection = selectionOf(studio, key)
  const folderOf = foldersOfNamesakes(studio, key)
  const fixed = (id: number, productName: string, count: number | '') => ({
    ...blankOrderProduct,
    id,
    productId: id,
    productName,
    // -1 stands for all
    productNum: count === -1 ? selection.photos.length : Number(count),
  })
  const products = [
    fixed(fixedProducts.ruDi, '入底', ruDi),
    fixed(fixedProducts.ruCe, '入册', ruCe),
    ...studio.collection('orderProducts').where(keyOf(key)),
  ]
  return products.map((product) => {
    const { id, productId, productName, beforeProductName, productPrice, productNum, pNumber, remark, source } = product
    const { photos, videos } = narrowed(selection, ({ detailIds }) => detailIds.includes(id))
    return {
      detailId: id,
      productId,
      productName,
      beforeProductName,
      productPrice,
      productNum,
      pNumber,
      remark,
      source,
      totalProductCount: photos.length + videos.length,
      images: photos.map((photo) => ({
        id: photo.id,
        imgName: photo.imgName,
        imgRemark: photo.remark,
        folder: folderOf(photo),
      })),
      videos: videos.map((video) => ({ id: video.id, videoName: video.videoName })),
    }
  })
}

const idsField = { photos: 'imgIds', videos: 'videoIds' } as const

/** Changes all copies that a request names, or none. They are of one round, the request's where it names one. */
export const withCopies = (
  call: Call,
  kind: MediaKind,
  change: (copies: Media[], round: RoundKey) => Answer,
  ids = call.body[idsField[kind]],
) =>
  withMedia(call, { [kind]: ids }, (found) => {
    const copies = found.map(({ item }) => item)
    const round = keyOf(call.body.orderId ? call.body : copies[0]!)
    const belongs = ({ orderId, growNum, status }: Media) =>
      status === photoStages.select && orderId === round.orderId && growNum === round.growNum
    return copies.every(belongs) ? change(copies, round) : refuse('所选文件不属于本次选片，请刷新后重试')
  })

const hasProduct = (call: Call, round: RoundKey) =>
  Object.values<number>(fixedProducts).includes(Number(call.body.detailId)) ||
  call.collection('orderProducts').where({ ...round, id: Number(call.body.detailId) }).length > 0

const productGone = refuse('该产品已不在订单中，请刷新后重试')

/** As `withCopies`, for what changes the selection. */
const changeCopies: typeof withCopies = (call, kind, change) =>
  withCopies(call, kind, (copies, round) => whyClosed(call, roundOf(call, round)!) ?? change(copies, round))

const add = (kind: MediaKind) => (call: Call) =>
  changeCopies(call, kind, (copies, round) => {
    if (!hasProduct(call, round)) return productGone
    if (copies.some(({ isRemoved }) => isRemoved)) return refuse('所选文件已被删除，请先恢复')
    pick(call, Number(call.body.detailId), copies, kind)
    return ok(null, '添加成功')
  })

const takeOut = (kind: MediaKind) => (call: Call) =>
  changeCopies(call, kind, (copies) => {
    unpick(call, Number(call.body.detailId), copies, kind)
    return ok(null, '取消成功')
  })

const remove = (kind: MediaKind) => (call: Call) =>
  changeCopies(call, kind, (copies) => {
    const refusal = whyUnseen(
      call,
      copies.map((item) => ({ kind, item })),
    )
    if (refusal) return refusal
    putAside(call, copies, kind)
    return ok(null, '删除成功')
  })

const restore = (kind: MediaKind) => (call: Call) =>
  changeCopies(call, kind, (copies, round) => {
    const intoProduct = call.body.detailId !== undefined
    if (intoProduct && !hasProduct(call, round)) return productGone
    for (const { id } of copies) call.collection(kind).patch(id, { isRemoved: false })
    if (intoProduct) pick(call, Number(call.body.detailId), copies, kind)
    return ok(null, '恢复成功')
  })

const counts = (kind: MediaKind, idField: string) => (call: Call) =>
  withCopies(
    call,
    kind,
    ([copy], round) => ok({ selectCount: copy!.detailIds.length, ...pickFigures(call, round) }),
    call.body[idField],
  )

export const pickEndpoints = [
  route(
    'post',
    path('getProductImgsByOrderId'),
    selectionPage,
    ofRound((round, call) => ok(productsWithPicks(call, round))),
  ),
  route('post', path('addProductImgs'), selectionStaff, add('photos')),
  route('post', path('addProductVideos'), selectionStaff, add('videos')),
  route('post', path('cancelProductImgs'), selectionStaff, takeOut('photos')),
  route('post', path('cancelProductVideos'), selectionStaff, takeOut('videos')),
  route('post', path('deleteImgByIds'), selectionStaff, remove('photos')),
  route('post', path('deleteVideoByIds'), selectionStaff, remove('videos')),
  route('post', path('recoverImgByIds'), selectionStaff, restore('photos')),
  route('post', path('recoverVideoByIds'), selectionStaff, restore('videos')),
  route('post', path('getImgSelectCount'), selectionPage, counts('photos', 'imgId')),
  route('post', path('getVideoSelectCount'), selectionPage, counts('videos', 'videoId')),
  // the counts follow from the picks, so there is nothing to store
  route('post', path('saveSelectImgCount/:orderId/:growNum'), selectionPage, (call) =>
    findRound(call, call.params) ? ok() : orderGone,
  ),
]
