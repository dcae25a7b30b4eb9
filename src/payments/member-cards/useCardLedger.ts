import { alreadyDone, mapData, unlessRefused } from '@/core/request'
import { useLedger } from '../collection/useLedger'
import { loadCard, loadRecords } from './cards.api'

/**
 * A card with its records: what staff must have seen before they move its money. Whoever may not see the records
 * moves it without them, as far as the service lets them.
 */
export function useCardLedger(memberId: number) {
  let hidesFlows = false
  return useLedger(async () => {
    const answer = hidesFlows ? alreadyDone : await loadRecords(memberId)
    hidesFlows ||= !answer.ok && answer.why === 'refused'
    const records = unlessRefused(answer)
    if (!records.ok) return { ...records, reply: undefined }
    return mapData(await loadCard(memberId), ({ member }) => ({
      member,
      earners: records.data?.earners,
      capitalFlows: records.data?.content ?? [],
      hidesFlows,
    }))
  })
}

export type CardLedger = ReturnType<typeof useCardLedger>
