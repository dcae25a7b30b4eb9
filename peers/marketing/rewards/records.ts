import type { Studio } from '../../kernel/records'

/** A good that customers earn by inviting friends. */
export interface RewardGood {
  id: number
  storeId: number
  /** The store that has put it up first. */
  originStoreId: number
  name: string
  url: string
  productCount: number
  createDate: string
}

/** A good that somebody has earned. The store hands it over for the code on the customer's page. */
export interface RewardClaim {
  id: number
  signUpId: number
  productId: number
  /** So many friends it took. */
  inviterPersonNum: number
  code: string
  /** When and by whom it was handed over; empty and 0 until then. */
  receiveTime: string
  clerkId: number
  /** Of a good that was deleted since. */
  productName?: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    rewardGoods: RewardGood
    rewardClaims: RewardClaim
  }
}

/** A good with how many of it were handed over and are left. */
export function goodRow({ collection }: Studio, good: Readonly<RewardGood>) {
  const claims = collection('rewardClaims').where({ productId: good.id })
  const receiveCount = claims.filter(({ receiveTime }) => receiveTime).length
  const originStoreName = collection('stores').find(good.originStoreId ?? good.storeId)?.name ?? ''
  return { ...good, originStoreName, receiveCount, elseCount: good.productCount - receiveCount }
}
