import type { EarnedGift } from '../../../src/marketing/sign-ups/exchangeList.api'
import { friendsOf, isStruckOut } from '../../common/marketing/signUps'
import { own } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { spreadsheet } from '../../kernel/spreadsheet'
import { rewardGoodsPages } from '../menu'
import { goodRow, type RewardClaim } from '../rewards/records'

/** The gift for a code, if the id is its own or that of the customer's sign-up: the two lists name it differently. */
function claimFor(call: Call) {
  const { id, code = '' } = call.query
  const [claim] = code ? call.collection('rewardClaims').where({ code }) : []
  const signUp = claim && own(call, 'signUps', claim.signUpId)
  return signUp && [claim.id, signUp.id].map(String).includes(id ?? '') ? claim : undefined
}

function exchange(call: Call) {
  const { collection, clerk } = call
  const claim = claimFor(call)
  if (!claim) return refuse('兑换码不正确', { code: 10 })
  if (claim.receiveTime) {
    const name = collection('clerks').find(claim.clerkId)?.name ?? '门店'
    return refuse(`该好礼已于 ${claim.receiveTime.slice(0, 16)} 由${name}兑换`)
  }
  if (isStruckOut(collection('signUps').find(claim.signUpId)!)) return refuse('该顾客的报名已审核为无效，不能兑换')
  const good = collection('rewardGoods').find(claim.productId)
  if (!good || goodRow(call, good).elseCount <= 0) return refuse('该好礼已经领完，请先补充数量')
  collection('rewardClaims').patch(claim.id, { receiveTime: momentText(), clerkId: clerk.id })
  return ok()
}

function exchangeRow(call: Call, claim: Readonly<RewardClaim>) {
  const { id, signUpId, productId, inviterPersonNum, receiveTime, clerkId } = claim
  const { collection } = call
  const { name = '', phone = '' } = collection('signUps').find(signUpId) ?? {}
  return {
    id,
    name,
    phone: phoneFor(call, phone),
    inviterPersonNum,
    receiveTime,
    clerkId,
    productName: collection('rewardGoods').find(productId)?.name ?? claim.productName ?? '',
    allInviterPerson: friendsOf(call, { id: signUpId }).length,
    exchangeStatus: Number(receiveTime !== ''),
    clerkName: receiveTime && (collection('clerks').find(clerkId)?.name ?? '门店'),
  } satisfies EarnedGift & { clerkId: number }
}

function findClaims(call: Call) {
  const rows = call
    .collection('rewardClaims')
    .all()
    .filter(({ signUpId }) => own(call, 'signUps', signUpId))
    .toReversed()
    .map((claim) => exchangeRow(call, claim))
  return filterRows(rows, call.body, {
    searchParams: ({ name, phone }, text: string) => mentions(text, name, phone),
    name: ({ productName }, exact: string) => productName === exact,
    exchangeStatus: true,
    clerkId: true,
  })
}

export const exchangeEndpoints = [
  route('get', 'jia/activity/exchangeShow', rewardGoodsPages, (call) => {
    const claim = claimFor(call)
    if (!claim) return ok()
    const name = call.collection('rewardGoods').find(claim.productId)?.name ?? ''
    return ok({ name, inviterPersonNum: claim.inviterPersonNum })
  }),
  route('get', 'jia/activity/exchange', rewardGoodsPages, exchange),
  route('post', 'jia/activity/exchangeList', rewardGoodsPages, (call) =>
    ok(pageOf(findClaims(call), call.body, 'list')),
  ),
  route('post', 'jia/table/exportProductList', rewardGoodsPages, (call) =>
    spreadsheet([
      ['用户名称', '用户电话', '兑换产品', '邀请人数', '累计邀请人数', '状态', '兑换时间', '操作人'],
      ...findClaims(call).map((row) => [
        row.name,
        row.phone,
        row.productName,
        row.inviterPersonNum,
        row.allInviterPerson,
        row.exchangeStatus ? '已兑换' : '未兑换',
        row.receiveTime,
        row.clerkName,
      ]),
    ]),
  ),
]
