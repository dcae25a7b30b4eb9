import { useOptions, useRecord } from '@/core/blocks'
import { allShotTypes, dictEntries, dictTypes, searchChoices, type DictEntry } from './choices'
import type { Customer, Id } from './customer'

const entryOf = <Entry extends { id: unknown }>(entries: readonly Entry[] | null | undefined, id: Id | undefined) =>
  entries?.find((entry) => String(entry.id) === String(id))

/** What is chosen for a customer, in words: some services send the ids alone. */
export function useChosenNames() {
  const shotTypes = useOptions(allShotTypes)
  const levels = useOptions(dictEntries, dictTypes.level)
  const sites = useOptions(dictEntries, dictTypes.site)
  const choices = useRecord(searchChoices)
  const dictName = (list: { items: readonly DictEntry[] }, id: Id) => entryOf(list.items, id)?.dictName

  return (customer: Customer) => ({
    shotType: customer.shotTypeName ?? dictName(shotTypes, customer.shotType),
    level: customer.levelName ?? dictName(levels, customer.level),
    siteId: customer.siteName ?? dictName(sites, customer.siteId),
    intentionDegree:
      customer.intentionDegreeDescribe ?? entryOf(choices.value?.intentionList, customer.intentionDegree)?.name,
  })
}
export type ChosenNames = ReturnType<ReturnType<typeof useChosenNames>>
