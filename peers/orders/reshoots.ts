import { sharePosts } from '../../facts/money'
import { removals, stageStates } from '../../facts/orders'
import { orderPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { addRound } from '../common/orders/openOrder'
import { crewOf } from '../common/orders/orderRow'
import { shootingStatus } from '../common/orders/orderStatus'
import { blankStages, keyOf, undelivered, type Round } from '../common/orders/records'
import { crewPosts } from '../common/schedule/records'
import { forgetSelection } from '../common/selection/copies'
import { addRemark } from '../common/stages/remarks'
import { ok, refuse, route } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { refusalForOpenMoney } from './openMoney'
import { unbooked } from './removals'

/** The posts of the shooting's crew and of the first retouch, in shares. */
const postsOfShooting: number[] = [
  sharePosts.photographer,
  sharePosts.photoAssistant,
  sharePosts.dresser,
  sharePosts.dresserAssistant,
  sharePosts.guidance,
  sharePosts.guidanceAssistant,
  sharePosts.beginner,
]

/** Marks the order RE and puts the round as it is into the recycle bin, as an order BI. The money stays with the first. */
export function leaveVoidedCopy(studio: Studio, round: Readonly<Round>, delReason: string) {
  const orders = studio.collection('orders')
  const { id, ...order } = orders.find(round.orderId)!
  const number = order.orderNum.replace(/^RE-/, '')
  orders.patch(id, { orderNum: `RE-${number}`, isRephoto: 1 })

  const earlier = orders.all().filter(({ orderNum }) => orderNum.startsWith(`BI-${number}`)).length
  const orderNum = `BI-${number}${earlier ? `-${earlier + 1}` : ''}`
  const copy = orders.insert({ ...order, orderNum, seryPrice: 0, discountAmount: 0 })
  addRound(studio, copy, 1, { stages: round.stages, delType: removals.voided, delReason, delTime: momentText() })
  const spots = studio.collection('arrangements')
  for (const { id: _, ...spot } of spots.where(keyOf(round))) spots.insert({ ...spot, orderId: copy.id, growNum: 1 })
}

function startAgain({ collection }: Studio, round: Readonly<Round>) {
  const key = keyOf(round)
  const spots = collection('arrangements').where(key)
  const crew = [...crewPosts.flatMap((post) => crewOf(spots, post)), ...round.stages.beginner.clerks]
  for (const { id, achievements } of collection('flows').where({ orderId: round.orderId })) {
    const kept = achievements.filter(
      (share) =>
        !postsOfShooting.includes(Number(share.clerkType)) ||
        // for the work at another shooting
        (share.growNum && share.growNum !== round.growNum) ||
        !crew.some(({ clerkId }) => clerkId === share.clerkId),
    )
    if (kept.length < achievements.length) collection('flows').patch(id, { achievements: kept })
  }
  const nobody = Object.fromEntries(crewPosts.map((post) => [`${post}Clerks`, []]))
  for (const { id } of spots) {
    collection('arrangements').patch(id, {
      ...unbooked,
      ...nobody,
      photographerStatus: stageStates.waiting,
      finished: '',
    })
  }
  for (const { id } of collection('orderProducts').where(key)) collection('orderProducts').patch(id, undelivered)
  forgetSelection({ collection }, key)
  collection('appointments').removeWhere(key)
  const { storeId } = collection('orders').find(round.orderId)!
  collection('rounds').patch(round.id, { stages: blankStages(storeId), selectImgStatus: null, mvStatus: 0 })
}

/** The flags of the lists that offer a reshoot. */
const reshootRights = ['orderManage', 'choosePhotosList', 'exquisiteRepair', 'design'].map(
  (list) => `${list}_rephotograph`,
)

export const reshootEndpoints = [
  route('get', 'sorvane/hairpiece/verifyOrderReceive/:orderId/:growNum', orderPages, (call) => {
    const round = findRound(call, call.params)
    if (!round) return orderGone
    return refusalForOpenMoney(call, [round]) ?? ok(null, '成功')
  }),
  route<Partial<Record<'orderId' | 'growNum' | 'status' | 'clerkName' | 'reason' | 'imgUrl', string>>>(
    'post',
    'sorvane/erpOrder/rephotograph',
    reshootRights,
    (call) => {
      const { status, clerkName, reason, imgUrl } = call.body
      const round = findRound(call, call.body)
      if (!round) return orderGone
      const shooting = shootingStatus(call.collection('arrangements').where(keyOf(round)))
      if (shooting === stageStates.waiting) return refuse('该订单还未拍摄，无需重拍')
      const why = [reason, clerkName && `责任人：${clerkName}`].filter(Boolean).join('；')
      leaveVoidedCopy(call, round, why)
      startAgain(call, round)
      addRemark(call, { ...keyOf(round), status, imgUrl, content: why ? `重拍：${why}` : '重拍' })
      return ok(null, '重拍成功')
    },
  ),
]
