import { salesStates, signUpStates } from '../../../facts/marketing'
import { auditSignUp } from '../../common/marketing/auditSignUp'
import { giveRewards } from '../../common/marketing/giveRewards'
import type { SignUp } from '../../common/marketing/signUps'
import { allowed, notAllowed, own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { activityList, auditCorrectors, signUpAuditors } from '../menu'

export const goneSignUp = refuse('该报名不存在或已删除')

/** Name and phone stand among the answers too. */
export function rename({ collection }: Studio, signUp: Readonly<SignUp>, name: string, phone: string) {
  const texts: Record<string, string> = { 姓名: name, 手机号码: phone }
  const entries = signUp.entries.map(({ columnName, columnText }) => ({
    columnName,
    columnText: texts[columnName] ?? columnText,
  }))
  return collection('signUps').patch(signUp.id, { name, phone, entries })!
}

/** Why a sign-up can't have these. */
export function faultOf({ collection }: Studio, { id, activityId }: Readonly<SignUp>, name: string, phone: string) {
  if (!name || !/^1\d{10}$/.test(phone)) return '请填写姓名和 11 位手机号'
  const isTaken =
    activityId > 0 &&
    collection('signUps')
      .where({ activityId, phone })
      .some((other) => other.id !== id)
  return isTaken ? '该手机号已经报过名了' : undefined
}

function audit(call: Call) {
  const signUp = own(call, 'signUps', call.params.id)
  const status = Number(call.params.status)
  if (!signUp) return goneSignUp
  if (status !== signUpStates.valid && status !== signUpStates.invalid) return refuse('请选择审核状态')
  if (signUp.auditStatus !== signUpStates.waiting && signUp.auditStatus !== status) return refuse('该报名已被同事审核')
  auditSignUp(call, signUp, status)
  return ok()
}

function redeem(call: Call) {
  const signUp = own(call, 'signUps', call.body.id)
  if (!signUp) return goneSignUp
  if (signUp.auditStatus !== signUpStates.valid) return refuse('只能核销有效的报名')
  if (signUp.salesStatus) return refuse('该报名已经核销过了')
  call
    .collection('signUps')
    .patch(signUp.id, { salesStatus: salesStates.redeemed, note: String(call.body.otherInfo ?? '') })
  return ok()
}

/** Corrects name and phone, the audit too, and may move the sign-up to another activity. */
function correct(call: Call) {
  const { query, collection } = call
  const stored = own(call, 'signUps', query.id)
  if (!stored) return goneSignUp
  const target = query.activityId ? own(call, 'activities', query.activityId) : undefined
  if (query.activityId && (!target || target.deletedAt)) return refuse('该活动不存在或已删除')
  const isMoved = target !== undefined && target.id !== stored.activityId
  if (isMoved && !allowed(call, auditCorrectors)) return notAllowed()
  const hasPart =
    collection('signUps').where({ inviterId: stored.id }).length > 0 ||
    collection('rewardClaims').where({ signUpId: stored.id }).length > 0
  if (isMoved && hasPart) return refuse('该顾客在活动中已邀请好友，不能更换活动')
  const moved = isMoved ? { ...stored, activityId: target.id, inviterId: 0 } : stored
  const name = (query.name ?? '').trim()
  const phone = (query.phone ?? stored.phone).trim() // who may not read it leaves it out
  const fault = faultOf(call, moved, name, phone)
  if (fault) return refuse(fault)

  // the first word on a sign-up is the audit's
  const status = Number(query.auditStatus)
  const isAudited = stored.auditStatus !== signUpStates.waiting && status !== signUpStates.waiting
  const isOther = isAudited && status !== stored.auditStatus
  if (isOther && stored.auditStatus === signUpStates.invalid && !allowed(call, auditCorrectors))
    return refuse('您没有权限修改无效的报名')
  if (isMoved) {
    collection('signUps').patch(stored.id, { activityId: target.id, inviterId: 0 })
    giveRewards(call, stored) // whoever invited them has a friend less
  }
  const renamed = rename(call, stored, name, phone)
  if (isOther) auditSignUp(call, renamed, status)
  return ok()
}

function followUp(call: Call) {
  const { collection, body, clerk } = call
  const signUp = own(call, 'signUps', body.id)
  if (!signUp) return goneSignUp
  const returnMethodId = Number(body.returnMethodId)
  const returnResultId = Number(body.returnResultId)
  if (!returnMethodId || !returnResultId) return refuse('请选择跟进方式和跟进结果')
  const entry = { returnMethodId, returnResultId, content: String(body.content ?? '') }
  const followUps = [...signUp.followUps, { ...entry, clerkId: clerk.id, time: momentText() }]
  collection('signUps').patch(signUp.id, { followUps })
  return ok()
}

/** What is done with single sign-ups, in the list of an activity and in that of all. */
export const changeEndpoints = [
  route('get', 'jia/activity/auditStatus/:id/:status', signUpAuditors, audit),
  route('post', 'jia/activity/orderUpdate', activityList, redeem),
  route('get', 'jia/activity/updateOrderUser', activityList, correct),
  route('post', 'jia/activity/saveReturn', activityList, followUp),
]
