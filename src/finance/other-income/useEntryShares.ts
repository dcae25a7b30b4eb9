import { useLatest } from '@/core/blocks'
import { moneyKinds, shareOf, useShares, useSplit } from '@/payments'
import type { EntryForm } from './entryForm'
import { earnerOf, followPayee } from './incomeShares'

/** Who earns from an income that is entered: the payee, by the rates of the store that takes the money. */
export function useEntryShares(form: () => EntryForm) {
  const split = useSplit(moneyKinds.otherIncome)
  const shares = useShares(split.rules)
  const latest = useLatest()
  const hasShares = () => shares.groups.some((group) => group.rows.length > 0)

  /** False while nobody is known to earn because the load has failed. */
  async function take() {
    shares.set([{ earners: [] }])
    const result = await latest(split.loadRates(form().storeId))
    if (!result?.ok) return result === undefined
    if (!hasShares()) shares.set([{ earners: split.among(earnerOf(form())) }], form().received)
    return true
  }
  let taken = Promise.resolve(true)
  function load() {
    taken = take()
    return taken
  }

  followPayee(shares, form)

  return {
    shares,
    load,
    /** Tries once more where the rates couldn't be read. */
    async ready() {
      if (!(await taken) && !hasShares()) await load()
    },
    /** Each share tells of all of them, in plain numbers. */
    sent() {
      const sent = shares.sent()
      const parts = sent.map(({ clerkName, money, percentage }) => `${clerkName}:${shareOf(money, percentage)}`)
      return sent.map((share) => ({ ...share, achievementInfo: parts.join(';') }))
    },
  }
}
