import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { factsOf } from '../orders/orderRow'
import { keyOf, serviceKinds, type RoundKey, roundOf } from '../orders/records'
import { orderFlowKinds, splitTypes, type Share } from './records'
import { earnedOf } from './shares'
import { postHolders, splitSettingOf } from './splitSettings'

/** The posts whose work ends with a stage. */
const postsByStage = {
  shooting: [3, 4, 5, 6, 7, 8, 16, 17, 18],
  beginner: [9],
  select: [10, 19],
  refiner: [11],
  lookRefiner: [12],
  designer: [13],
  lookDesigner: [14],
}

/** `achievementType`. */
const byStage = 1

/**
 * To be called when a stage of a round was finished or reset. Money that came before the work was done has no shares for
 * it: its staff get them now, and lose them again with a reset. Shares that a cashier gave stay as they are.
 */
export function allocate(studio: Studio, key: RoundKey, stage: keyof typeof postsByStage) {
  const flows = studio.collection('flows')
  const facts = factsOf(studio, roundOf(studio, key)!)
  if (facts.order.serviceType === serviceKinds.service) return
  const posts = postsByStage[stage]

  for (const flow of flows.where(keyOf(key))) {
    const kind = orderFlowKinds[flow.status]
    if (kind?.sign !== 1 || kind.stage === 'middle') continue
    // those who sold have had theirs with the payment, in place of the selectors
    if (stage === 'select' && kind.stage === 'late' && flow.achievements.some(({ clerkType }) => !clerkType)) continue
    const { status, type, settingItems } = splitSettingOf(studio, flow.storeId, splitTypes[kind.stage])
    const holds = ({ clerkType, clerkId }: Share) =>
      postHolders(studio, facts, type, Number(clerkType)).some((holder) => holder.clerkId === clerkId)
    const kept = flow.achievements.filter(
      (share) => share.achievementType !== byStage || !posts.includes(Number(share.clerkType)) || holds(share),
    )

    let lastId = Math.max(0, ...flow.achievements.map(({ id }) => id))
    const added = settingItems
      .filter(({ clerkType }) => status === 1 && posts.includes(clerkType))
      .filter(
        ({ clerkType }) => !kept.some((share) => share.clerkType === clerkType && share.achievementType !== byStage),
      )
      .flatMap(({ clerkType, rate }) =>
        postHolders(studio, facts, type, clerkType)
          .filter(({ clerkId }) => !kept.some((share) => share.clerkType === clerkType && share.clerkId === clerkId))
          .map(({ clerkId, clerkName, scenicName = '' }): Share => ({
            id: ++lastId,
            clerkId,
            clerkName,
            clerkType,
            scenicName,
            isMaster: 0,
            amount: flow.received,
            rate,
            achievementAmount: earnedOf(flow.received, rate),
            achievementType: byStage,
            allocatedAt: momentText(),
          })),
      )
    flows.patch(flow.id, { achievements: [...kept, ...added] })
  }
}

/** Takes back the shares that these stages gave when they were finished, whoever has them. */
export function takeSharesBack({ collection }: Studio, key: RoundKey, stages: (keyof typeof postsByStage)[]) {
  const posts = stages.flatMap((stage) => postsByStage[stage])
  const stays = ({ achievementType, clerkType }: Share) =>
    achievementType !== byStage || !posts.includes(Number(clerkType))
  for (const { id, achievements } of collection('flows').where(keyOf(key)))
    collection('flows').patch(id, { achievements: achievements.filter(stays) })
}
