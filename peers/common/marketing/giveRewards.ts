import { randomInt } from 'node:crypto'
import { signUpStates } from '../../../facts/marketing'
import type { Studio } from '../../kernel/records'
import type { Activity } from './activities'
import { friendsOf, isStruckOut, type SignUp } from './signUps'

interface SentTier {
  inviterPersonNum: string | number
  productIds: string
}

/** So many friends for these goods. */
export const tiersOf = ({ form }: Pick<Activity, 'form'>) =>
  ((form.friendRightsList ?? []) as SentTier[]).map(({ inviterPersonNum, productIds }) => ({
    friends: Number(inviterPersonNum),
    goods: String(productIds).split(',').map(Number),
  }))

/** Six digits that no other sign-up or reward has. */
export function newCode({ collection }: Studio): string {
  const code = String(randomInt(100_000, 1_000_000))
  const isTaken =
    collection('rewardClaims').where({ code }).length || collection('signUps').where({ salesNum: code }).length
  return isTaken ? newCode({ collection }) : code
}

/**
 * Which tiers bring somebody their goods: all that were reached, or where the activity doesn't merge them, the highest;
 * whoever has fetched the goods of one keeps to it.
 */
function earnedBy(studio: Studio, { form }: Readonly<Activity>, inviter: Readonly<SignUp>) {
  const valid = friendsOf(studio, inviter).filter(({ auditStatus }) => auditStatus === signUpStates.valid).length
  const count = isStruckOut(inviter) ? 0 : valid
  const reached = (friends: number) => friends > 0 && friends <= count
  if (String(form.mergeRight) === '1') return reached
  const claims = studio.collection('rewardClaims').where({ signUpId: inviter.id })
  const fetched = claims.find(({ receiveTime }) => receiveTime)?.inviterPersonNum
  const highest = Math.max(
    ...tiersOf({ form })
      .map(({ friends }) => friends)
      .filter(reached),
  )
  return (friends: number) => reached(friends) && friends === (fetched ?? highest)
}

/** What somebody can fetch follows from the friends who count now; what was handed over stays. */
function settle(studio: Studio, activity: Readonly<Activity>, inviter: Readonly<SignUp>) {
  const claims = studio.collection('rewardClaims')
  const isEarned = earnedBy(studio, activity, inviter)
  const signUpId = inviter.id
  for (const { id, inviterPersonNum } of claims.where({ signUpId, receiveTime: '' }))
    if (!isEarned(inviterPersonNum)) claims.remove(id)
  for (const { friends, goods } of tiersOf(activity)) {
    if (!isEarned(friends)) continue
    for (const productId of goods) {
      if (claims.where({ signUpId, productId }).length || !studio.collection('rewardGoods').find(productId)) continue
      claims.insert({
        signUpId,
        productId,
        inviterPersonNum: friends,
        code: newCode(studio),
        receiveTime: '',
        clerkId: 0,
      })
    }
  }
}

/** A friend counts from when the store has found the sign-up valid, and no longer once it is struck out. */
export function giveRewards(studio: Studio, signUp: Readonly<SignUp>) {
  const activity = studio.collection('activities').find(signUp.activityId)
  const inviter = studio.collection('signUps').find(signUp.inviterId)
  if (!activity) return
  settle(studio, activity, signUp)
  if (inviter) settle(studio, activity, inviter)
}
