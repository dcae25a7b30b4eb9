import type { Studio } from '../../kernel/records'
import { activityKinds } from '../../common/marketing/activities'
import { customerStyleOf, type SignUp } from '../../common/marketing/signUps'

const auditTexts = ['待审核', '有效', '无效']

/** A sign-up as both lists give it; that of all activities names some fields differently. */
export function signUpRow(studio: Studio, signUp: Readonly<SignUp>) {
  const { id, activityId, name, phone, salesStatus, money, note, createTime, isEdit, auditStatus } = signUp
  const { collection } = studio
  const { activityType = 0, shareTitle = '' } = collection('activities').find(activityId) ?? {}
  return {
    ...{ id, auditStatus, activityType, detailName: name, detailPhone: phone, salesStatus, createTime, isEdit },
    ...{ payMoney: money, salesNote: note, customerStyle: customerStyleOf(studio, signUp) },
    inviterName: collection('signUps').find(signUp.inviterId)?.name ?? '',
    clerkName: collection('clerks').find(signUp.clerkId)?.name ?? '',
    shareTitle,
  }
}

export function leadRow(studio: Studio, signUp: Readonly<SignUp>) {
  const { id: orderId, auditStatus, activityType: activeType, ...row } = signUpRow(studio, signUp)
  return {
    ...row,
    orderId,
    auditStatus: auditTexts[auditStatus],
    activeType,
    sourceName: activityKinds[activeType] ?? '',
  }
}
