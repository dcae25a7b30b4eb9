import { randomInt } from 'node:crypto'
import type { Studio } from '../../kernel/records'
import type { Activity } from './activities'
import { auditStates, friendsOf, type SignUp } from './signUps'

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

/** A friend counts from when the store has found the sign-up valid: then the inviter may have reached a tier. */
export function giveRewards(studio: Studio, { inviterId, activityId, auditStatus }: Readonly<SignUp>) {
  const inviter = studio.collection('signUps').find(inviterId)
  const activity = studio.collection('activities').find(activityId)
  if (!inviter || !activity || auditStatus !== auditStates.valid) return
  const claims = studio.collection('rewardClaims')
  const count = friendsOf(studio, inviter).filter((friend) => friend.auditStatus === auditStates.valid).length
  for (const { friends, goods } of tiersOf(activity)) {
    if (friends > count) continue
    for (const productId of goods) {
      const earned = { signUpId: inviter.id, productId, inviterPersonNum: friends }
      if (claims.where(earned).length || !studio.collection('rewardGoods').find(productId)) continue
      claims.insert({ ...earned, code: newCode(studio), receiveTime: '', clerkId: 0 })
    }
  }
}
