import { activityKinds } from '../../../facts/marketing'
import { invitesFriends } from '../../common/marketing/activities'
import { tiersOf } from '../../common/marketing/giveRewards'
import type { Call, Fields } from '../../kernel/endpoint'

/** Of prices, and of rewards. */
const mostTiers = 5
const amounts = ['activityPagePrice', 'activityPrice', 'sharePrice', 'payPrice']
const isAmount = (sent: unknown) => /^(\d+(\.\d{1,2})?)?$/.test(String(sent ?? ''))

interface PriceTier {
  activityMinNum?: unknown
  activityPrice?: unknown
}

function faultOfPrices(form: Fields) {
  const [regular, prepaid, reward] = amounts.map((field) => Number(form[field] ?? 0)) as [number, number, number]
  if (prepaid > regular) return '原价必须大于或等于预付金额'
  if (!(regular > 0)) return '原价必须大于0'
  if (reward >= prepaid) return '分享奖励必须小于预付金额'
  const isSound = ({ activityMinNum, activityPrice }: PriceTier) =>
    Number(activityMinNum) > 0 && isAmount(activityPrice) && Number(activityPrice) >= prepaid
  const tiers = (form.activityRuleEntity ?? []) as PriceTier[]
  if (tiers.length > mostTiers) return '阶梯价格最多存在5个'
  return tiers.length && tiers.every(isSound) ? undefined : '阶梯价格人数必须大于0、金额不能小于预付金额'
}

/** No tiers at all are fine. Goods that were deleted since stay named; those of other stores aren't this one's to give. */
function faultOfRewards({ collection, store }: Call, form: Fields) {
  const tiers = tiersOf({ form })
  if (!tiers.length) return undefined
  if (tiers.length > mostTiers) return '权益最多可添加五组'
  if (tiers.length < 2 || !tiers.every(({ friends, goods }) => friends > 0 && goods.every((id) => id > 0)))
    return '请补全权益信息!'
  if (tiers.some(({ friends }, place) => place > 0 && friends <= tiers[place - 1]!.friends))
    return '邀请人数要大于上一级的邀请人数！'
  const ofOthers = (id: number) => (collection('rewardGoods').find(id)?.storeId ?? store.id) !== store.id
  return tiers.some(({ goods }) => goods.some(ofOthers)) ? '该商品不存在或已删除' : undefined
}

/** What speaks against the prices and rewards of an activity, in words for the user. */
export function whyNotSavable(call: Call, activityType: number, form: Fields) {
  if (!amounts.every((field) => isAmount(form[field]))) return '请正确输入金额格式（最多两位小数）'
  if (activityType === activityKinds.paidInvitation && !(Number(form.payPrice) > 0)) return '报名费用大于0'
  if (activityType === activityKinds.groupBuy) return faultOfPrices(form)
  return invitesFriends(activityType) ? faultOfRewards(call, form) : undefined
}
