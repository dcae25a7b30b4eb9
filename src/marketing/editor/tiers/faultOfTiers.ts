import { goodsOf, type ActivityForm } from '../activityForm'

/** In which order an editor looks at its tiers, and what it says when there are fewer than two. */
interface TierRules {
  order: readonly ('incomplete' | 'few' | 'rising')[]
  few: string
}
export const strictTiers: TierRules = { order: ['incomplete', 'few', 'rising'], few: '权益至少设置两组' }
export const usualTiers: TierRules = { order: ['few', 'incomplete', 'rising'], few: '请至少上传两组权益信息!' }

/** Why the tiers can't be saved; an activity may have none at all. */
export function faultOfTiers(
  { friendRightsList: tiers, activityStime }: Pick<ActivityForm, 'friendRightsList' | 'activityStime'>,
  { order, few }: TierRules,
) {
  if (!tiers.length) return undefined
  if (!activityStime) return '请选择活动时间'
  const counts = tiers.map(({ inviterPersonNum }) => Number(inviterPersonNum))
  const complete = tiers.filter((tier, place) => counts[place]! > 0 && goodsOf(tier).length)
  const faults = {
    incomplete: complete.length < tiers.length && '请补全权益信息!',
    few: complete.length < 2 && few,
    rising:
      counts.some((count, place) => place > 0 && !(count > counts[place - 1]!)) && '邀请人数要大于上一级的邀请人数！',
  }
  return order.map((name) => faults[name]).find(Boolean) || undefined
}
