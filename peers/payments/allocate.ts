import { splitTypes } from '../../facts/codes'
import { sharePosts } from '../../facts/money'
import { serviceKinds, stageStates } from '../../facts/orders'
import { factsOf } from '../common/orders/orderRow'
import { type OrderService, type RoundKey, roundOf, liveRoundsOf } from '../common/orders/records'
import { orderFlowKinds, type Flow, type Share } from '../common/payments/records'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { earnedOf, isByHand, shareOrigins } from './shares'
import { earnersOf, finishedAt, postsByStage, splitSettingOf, type SharedStage } from './splitSettings'

const { byStage } = shareOrigins

/**
 * What a round's staff earn from: the early money of its order and its own late money. What was given back of it counts
 * against them like their share in it counts for them.
 */
const flowsFor = ({ collection }: Studio, { orderId, growNum }: RoundKey) =>
  collection('flows')
    .where({ orderId })
    .flatMap((flow) => {
      const stage = orderFlowKinds[flow.status]?.stage
      const isOwn = stage === 'early' || (stage === 'late' && flow.growNum === growNum)
      return isOwn ? { flow, stage } : []
    })

/** Whether the work of this round gave a share, alone or with all other rounds. */
const isGivenAt = ({ growNum }: RoundKey, posts: number[], share: Share) =>
  share.achievementType === byStage &&
  posts.includes(Number(share.clerkType)) &&
  [undefined, 0, growNum].includes(share.growNum)

const isSamePart = (one: Pick<Share, 'clerkType' | 'clerkId'>, other: Pick<Share, 'clerkType' | 'clerkId'>) =>
  one.clerkType === other.clerkType && one.clerkId === other.clerkId

interface Earner extends Pick<Share, 'clerkId' | 'clerkName' | 'growNum' | 'serviceId'> {
  scenicName?: string
  clerkType: number
  rate: number
  amount: number
}

/** Nobody earns from work before it is paid. */
function withShares({ achievements, paymentTime }: Readonly<Flow>, kept: Share[], earners: Earner[], done: string) {
  let lastId = Math.max(0, ...achievements.map(({ id }) => id))
  const added = earners.map(({ scenicName = '', amount, rate, ...earner }): Share => ({
    ...earner,
    id: ++lastId,
    scenicName,
    isMaster: 0,
    amount,
    rate,
    achievementAmount: earnedOf(amount, rate),
    achievementType: byStage,
    allocatedAt: done > paymentTime ? done : paymentTime,
  }))
  return { achievements: [...kept, ...added] }
}

/**
 * To be called when a stage of a round was finished or reset. Money that came before the work was done has no shares for
 * it: its staff get them now, and lose them again with a reset. Shares that a cashier gave stay as they are.
 */
export function allocate(studio: Studio, key: RoundKey, stage: SharedStage, done = momentText()) {
  const facts = factsOf(studio, roundOf(studio, key)!)
  const { growNum } = facts.round
  if (facts.order.serviceType === serviceKinds.service) return
  const posts = postsByStage[stage]
  const hasOthers = liveRoundsOf(studio, facts.order.id).length > 1

  for (const { flow, stage: ofMoney } of flowsFor(studio, key)) {
    // those who sold have had theirs with the payment, in place of the selectors
    if (stage === 'select' && ofMoney === 'late' && flow.achievements.some(({ clerkType }) => !clerkType)) continue
    const setting = splitSettingOf(studio, flow.storeId, splitTypes[ofMoney])
    const rates = new Map(setting.settingItems.map(({ clerkType, rate }) => [clerkType, rate]))
    const earners = posts.flatMap((clerkType) =>
      earnersOf(studio, facts, setting, { clerkType, rate: rates.get(clerkType) ?? 0 })
        .filter((earner) => [0, growNum].includes(earner.growNum))
        .map((earner) => ({ ...earner, clerkType, amount: flow.received })),
    )
    const kept = flow.achievements.filter(
      (share) => !isGivenAt(key, posts, share) || earners.some((earner) => isSamePart(share, earner)),
    )
    const own = kept.filter((share) => isGivenAt(key, posts, share))
    // of several rounds, a cashier's shares are for those that were done by then
    const isLater = hasOthers && ofMoney === 'early' && finishedAt(facts, stage) >= flow.paymentTime
    const isCashiers = (clerkType: number) =>
      kept.some(
        (share) =>
          share.clerkType === clerkType && (isByHand(share) || (share.achievementType !== byStage && !isLater)),
      )
    const added = earners.filter(
      (earner) =>
        setting.status === 1 &&
        rates.has(earner.clerkType) &&
        !isCashiers(earner.clerkType) &&
        !own.some((share) => isSamePart(share, earner)),
    )
    studio.collection('flows').patch(flow.id, withShares(flow, kept, added, done))
  }
}

/** Takes back the shares that these stages of a round gave when they were finished, whoever has them. */
export function takeSharesBack(studio: Studio, key: RoundKey, stages: SharedStage[]) {
  const posts = stages.flatMap((stage) => postsByStage[stage])
  for (const { flow } of flowsFor(studio, key)) {
    const achievements = flow.achievements.filter((share) => !isGivenAt(key, posts, share))
    studio.collection('flows').patch(flow.id, { achievements })
  }
}

/** To be called when a line of a service order was done, cancelled or reopened: its staff earn from what was paid on it. */
export function allocateService(studio: Studio, line: Readonly<OrderService>, done = momentText()) {
  const { collection } = studio
  if (collection('orders').find(line.orderId)?.serviceType !== serviceKinds.service) return
  for (const { flow } of flowsFor(studio, line)) {
    const amount =
      flow.orderServices.find(({ serviceId }) => serviceId === line.id)?.received ??
      yuan(sumOf(flow.returned ?? [], ({ itemId, received }) => (itemId === line.id ? cents(received) : 0)))
    const isForLine = ({ clerkType, serviceId }: Share) => clerkType === sharePosts.service && serviceId === line.id
    const kept = flow.achievements.filter((share) => !isForLine(share) || share.achievementType !== byStage)
    const { status, settingItems } = splitSettingOf(studio, flow.storeId, splitTypes.service)
    const rate = status === 1 ? settingItems.find(({ clerkType }) => clerkType === sharePosts.service)?.rate : undefined
    const earns = line.serviceStatus === stageStates.done && amount && rate !== undefined && !kept.some(isForLine)
    const earners = earns
      ? line.orderServiceClerks.map(({ clerkId, clerkName }) => ({
          clerkId,
          clerkName,
          clerkType: sharePosts.service,
          serviceId: line.id,
          rate,
          amount,
        }))
      : []
    collection('flows').patch(flow.id, withShares(flow, kept, earners, done))
  }
}
