import { signUpStates } from '../../../facts/marketing'
import { invitesFriends, type Activity } from '../../common/marketing/activities'
import { giveRewards, newCode } from '../../common/marketing/giveRewards'
import { blankSignUp, type SignUp } from '../../common/marketing/signUps'
import { atWork } from '../../common/organisation/presence'
import { addCustomer } from '../../customers/addCustomer'
import { allot } from '../../customers/allot'
import { isBlacklisted } from '../../customers/blacklist/records'
import { crmSetupOf } from '../../customers/crmSetup'
import { duplicateOf } from '../../customers/duplicates'
import { noClerk } from '../../customers/settings/intake'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** Why somebody with this phone can't take part, in words for that person. */
export function obstacleToSigningUp(studio: Studio, { id: activityId, storeId }: Readonly<Activity>, phone: string) {
  if (isBlacklisted(studio, storeId, phone)) return '该手机号不能参加本店的活动'
  const isKnown = studio.collection('signUps').where({ storeId, activityId, phone }).length > 0
  return isKnown ? '该手机号已经报过名了' : undefined
}

/** Whose link it is, if they work in the activity's store: nobody else earns by its customers. */
export const promoterOf = (studio: Studio, { storeId }: Pick<Activity, 'storeId'>, clerkId: unknown) =>
  atWork(studio, clerkId, storeId)

/**
 * Whom a promoter's link brought becomes the promoter's customer, if the store wants that; else the activity's maker has
 * them. An activity that another store has made leaves them to the store's rules.
 */
function becomeCustomer(studio: Studio, activity: Readonly<Activity>, { id, name, phone, clerkId }: Readonly<SignUp>) {
  const { storeId, createrId } = activity
  const { collection } = studio
  if (!crmSetupOf(studio, storeId).takesPhoneOnlyLeads || duplicateOf(studio, storeId, { mobile: phone })) return
  const clerk = promoterOf(studio, activity, clerkId) ?? promoterOf(studio, activity, createrId) ?? noClerk
  const customer = addCustomer(studio, {
    storeId,
    name,
    mobile: phone,
    activityOrderId: id,
    exploiterId: clerk.id,
    remark: activity.id ? `参加活动“${activity.shareTitle}”` : '手工录入的活动客资',
  })
  allot({ collection, clerk, store: collection('stores').find(storeId)! }, customer)
}

/** What an inviter gets for each friend who buys. */
export const rewardFor = ({ form }: Pick<Activity, 'form'>) =>
  Number(form.isRedPacket) === 1 ? Number(form.sharePrice) || 0 : 0

type New = Pick<SignUp, 'name' | 'phone'> & Partial<SignUp>

/** Every way into an activity ends here: the customers' page, an entry by staff, an import. */
export function addSignUp(studio: Studio, activity: Readonly<Activity>, fields: New): Readonly<SignUp> {
  const { id: activityId, storeId, activityType } = activity
  const signUps = studio.collection('signUps')
  const inviter = signUps.find(fields.inviterId)
  const isOrder = !invitesFriends(activityType)
  const reward = rewardFor(activity)
  const clerkId = fields.clerkId ?? inviter?.clerkId
  const signUp = signUps.insert({
    ...blankSignUp,
    createTime: momentText(),
    auditStatus: isOrder || fields.money ? signUpStates.valid : signUpStates.waiting,
    salesNum: isOrder ? newCode(studio) : '',
    redPacket: isOrder && inviter && reward && fields.money ? { money: reward, status: 1 } : null,
    ...fields,
    activityId,
    storeId,
    clerkId: promoterOf(studio, activity, clerkId)?.id ?? 0,
  })
  giveRewards(studio, signUp)
  becomeCustomer(studio, activity, signUp)
  return signUp
}
