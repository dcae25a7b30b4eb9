import type { ActivitySignUpRow, LeadRow } from '../../../src/marketing/sign-ups/signUp'
import { kindNames } from '../../common/marketing/activities'
import { customerStyleOf, type SignUp } from '../../common/marketing/signUps'
import type { Caller } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import type { Studio } from '../../kernel/records'

/** 1 for somebody who has fetched all gifts, 0 while one waits; null for who has earned none. */
export function exchangeStatusOf({ collection }: Studio, { id: signUpId }: Pick<SignUp, 'id'>) {
  const claims = collection('rewardClaims').where({ signUpId })
  return claims.length ? Number(claims.every(({ receiveTime }) => receiveTime)) : null
}

const auditTexts = ['待审核', '有效', '无效']

/** A sign-up as both lists give it; that of all activities names some fields differently. */
export function signUpRow(call: Caller, signUp: Readonly<SignUp>) {
  const { id, activityId, name, phone, salesStatus, money, note, createTime, isEdit, auditStatus } = signUp
  const { collection } = call
  const { activityType = 0, shareTitle = '' } = collection('activities').find(activityId) ?? {}
  return {
    id,
    auditStatus,
    activityType,
    detailName: name,
    detailPhone: phoneFor(call, phone),
    salesStatus,
    createTime,
    isEdit,
    payMoney: money,
    salesNote: note,
    customerStyle: customerStyleOf(call, signUp),
    exchangeStatus: exchangeStatusOf(call, signUp),
    inviterUserId: signUp.inviterId,
    inviterName: collection('signUps').find(signUp.inviterId)?.name ?? '',
    clerkName: collection('clerks').find(signUp.clerkId)?.name ?? '',
    shareTitle,
  } satisfies ActivitySignUpRow & { shareTitle: string }
}

export function leadRow(call: Caller, signUp: Readonly<SignUp>) {
  const { id: orderId, auditStatus, activityType: activeType, ...row } = signUpRow(call, signUp)
  return {
    ...row,
    orderId,
    auditStatus: auditTexts[auditStatus]!,
    activeType,
    sourceName: kindNames[activeType] ?? '',
  } satisfies LeadRow
}
