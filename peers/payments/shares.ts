import Decimal from 'decimal.js'
import type { Flow, Returned, Share } from '../common/payments/records'
import { groupBy } from '../kernel/lists'
import type { Studio } from '../kernel/records'

export interface SentShare {
  id?: unknown
  clerkId?: unknown
  clerkType?: unknown
  scenicName?: string
  /** 1 the main person. Where none is marked, the first is. */
  isMaster?: unknown
  rate?: unknown
  achievementAmount?: unknown
  achievementType?: unknown
  serviceId?: number
}

/** `achievementType`. */
export const shareOrigins = { byStage: 1, byHand: 2 }
export const isByHand = ({ achievementType }: Pick<SentShare, 'achievementType'>) =>
  Number(achievementType) === shareOrigins.byHand

const isFigure = (sent: unknown) => /^\d+\.?\d*$/.test(String(sent))
const inCents = (amount: Decimal.Value) => new Decimal(amount).toDecimalPlaces(2).toNumber()
const ratioOf = (earned: Decimal.Value, amount: Decimal.Value) =>
  new Decimal(amount).isZero() ? 0 : inCents(new Decimal(earned).times(100).div(amount))
export const earnedOf = (amount: number, rate: number) => inCents(new Decimal(amount).times(rate).div(100))

/** An amount that was typed, whose ratio was rounded to two decimals. Any other one doesn't count. */
function isOfRatio(sent: unknown, amount: number, rate: number) {
  const ratio = isFigure(sent) && amount > 0 && new Decimal(String(sent)).times(100).div(amount)
  return ratio && ratio.toDecimalPlaces(2).equals(new Decimal(rate).toDecimalPlaces(2))
}

export function faultOfShares({ collection }: Studio, shares: SentShare[]) {
  if (shares.some(({ clerkId }) => !collection('clerks').find(clerkId))) return '业绩人不能为空'
  if (!shares.every(({ rate }) => isFigure(rate))) return '业绩比例不正确'
  return shares.some(({ rate }) => Number(rate) > 100) ? '业绩比例不能大于100%' : undefined
}

/**
 * Sound shares as a flow keeps them: each of all that was paid, or of what its line got of it. Those that the flow had
 * before keep their id, and their time if that was their own.
 */
export function storedShares(
  { collection }: Studio,
  shares: SentShare[],
  { received, paymentTime, orderServices = [] }: Pick<Flow, 'received' | 'paymentTime'> & Partial<Flow>,
  before?: Readonly<Flow>,
): Share[] {
  const former = new Map(before?.achievements.map((share) => [share.id, share]))
  let lastId = Math.max(0, ...former.keys())
  return shares.map((sent) => {
    const kept = former.get(Number(sent.id))
    const serviceId = sent.serviceId ?? kept?.serviceId
    former.delete(Number(sent.id))
    const clerk = collection('clerks').find(sent.clerkId)!
    const ofLine = shares.filter(({ serviceId }) => serviceId === sent.serviceId)
    const amount = orderServices.find(({ serviceId }) => serviceId === sent.serviceId)?.received ?? received
    const rate = Number(sent.rate)
    const byRate = earnedOf(amount, rate)
    const achievementAmount = isOfRatio(sent.achievementAmount, amount, rate)
      ? inCents(String(sent.achievementAmount))
      : byRate
    // Forms call every share that they correct one by hand. The work that gave it can still take back what is as it was.
    const isAsGiven = kept?.clerkId === clerk.id && kept.rate === rate && achievementAmount === byRate
    return {
      id: kept?.id ?? ++lastId,
      clerkId: clerk.id,
      clerkName: clerk.name,
      clerkType: Number(sent.clerkType) || '',
      scenicName: sent.scenicName ?? kept?.scenicName ?? '',
      isMaster: Number(sent === (ofLine.find(({ isMaster }) => Number(isMaster) === 1) ?? ofLine[0])),
      amount,
      rate,
      achievementAmount,
      achievementType: isAsGiven ? kept.achievementType : Number(sent.achievementType) || 0,
      serviceId,
      growNum: kept?.growNum,
      allocatedAt: kept && kept.allocatedAt !== before?.paymentTime ? kept.allocatedAt : paymentTime,
    }
  })
}

/**
 * Who earned on the payments that a refund of this time gives back: it is taken from them, from each by their part, and not
 * before they got it.
 */
export function sharesGivenBack({ collection }: Studio, returned: readonly Returned[], time: string): Share[] {
  const parts = returned.flatMap(({ flowId, itemId, received }) => {
    const { achievements, orderServices, received: whole } = collection('flows').find(flowId)!
    return achievements.flatMap((share) => {
      if (share.serviceId && share.serviceId !== itemId) return []
      const line = orderServices.find(({ serviceId }) => serviceId === share.serviceId)
      const partOf = (amount: number) => new Decimal(amount).times(received).div(line?.received ?? whole)
      return { ...share, amount: partOf(share.amount), achievementAmount: partOf(share.achievementAmount) }
    })
  })
  const posts = groupBy(parts, ({ clerkId, clerkType, growNum, serviceId }) =>
    [clerkId, clerkType, growNum, serviceId].join(),
  )
  return [...posts.values()].map((same, place) => {
    const amount = Decimal.sum(...same.map((one) => one.amount))
    const earned = Decimal.sum(...same.map((one) => one.achievementAmount))
    return {
      ...same[0]!,
      id: place + 1,
      amount: inCents(amount),
      rate: ratioOf(earned, amount),
      achievementAmount: inCents(earned),
      allocatedAt: [time, ...same.map((one) => one.allocatedAt)].toSorted().at(-1)!,
    }
  })
}

export const departmentOf = ({ collection }: Studio, clerkId: number | undefined) =>
  collection('clerks').find(clerkId)?.departmentId ?? 0

export const shareRow = (studio: Studio, share: Share) => ({
  ...share,
  departmentId: departmentOf(studio, share.clerkId),
})

/** The shares of a flow for whoever corrects them there: ratios are of all of it, also where one was given for a part. */
export const shareRowsOf = (studio: Studio, { achievements, received }: Readonly<Flow>) =>
  achievements.map((share) => ({
    ...shareRow(studio, share),
    rate: share.amount === received ? share.rate : ratioOf(share.achievementAmount, received),
  }))
