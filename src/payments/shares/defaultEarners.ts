import type { Earner } from './share'
import type { Split } from './shareRules'
import { isSplit, type SplitByPosts, type SplitRates } from './shares.api'

export type Person = Omit<Earner, 'percentage'>

const mainTaker = 1
const secondTaker = 2

/** Everybody at 100 %: what holds where a store's setting is off. */
export const inFull = (people: Person[]): Earner[] =>
  people.map(({ id, clerkId, clerkName, departmentId, isMaster }) => ({
    id,
    clerkId,
    clerkName,
    departmentId,
    isMaster,
    percentage: 100,
  }))

export const rateOf = (rates: SplitRates | undefined, isMain: boolean) =>
  isSplit(rates) ? ((isMain ? rates.masterRate : rates.slaveRate) ?? 0) : 100

/** The holders of the setting's posts, each at the rate of the post. Undefined where the setting is off. */
export function byPosts(
  split: SplitByPosts,
  { withoutSecondTaker, onlyAtWork }: Omit<Extract<Split, { by: 'posts' }>, 'setting' | 'by'> = {},
) {
  if (!isSplit(split)) return undefined
  const { settingItems } = split
  const isAlone = settingItems.some(({ clerkType, clerks }) => clerkType === secondTaker && !clerks.length)
  return settingItems.flatMap((item) => {
    const takesAll =
      isAlone &&
      (withoutSecondTaker === 'everybody' || (withoutSecondTaker === 'mainTakers' && item.clerkType === mainTaker))
    return item.clerks
      .filter((holder) => holder.status === 1 || !(onlyAtWork || takesAll))
      .map(({ clerkId, clerkName, clerkType, scenicName, departmentId, rate }): Earner => {
        const percentage = takesAll ? 100 : Number(rate ?? item.rate ?? 0)
        return { clerkId, clerkName, clerkType, scenicName, departmentId, percentage }
      })
  })
}
