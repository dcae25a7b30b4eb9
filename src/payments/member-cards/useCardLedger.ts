import { mapData } from '@/core/request'
import { useLedger } from '../collection/useLedger'
import { loadCard, loadRecords } from './cards.api'

/** A card with its newest records: what staff must have seen before they move its money. */
export const useCardLedger = (memberId: number) =>
  useLedger(async () => {
    const records = await loadRecords(memberId)
    if (!records.ok) return { ...records, reply: undefined }
    return mapData(await loadCard(memberId), ({ member }) => ({
      member,
      earners: records.data?.earners,
      capitalFlows: records.data?.content ?? [],
    }))
  })

export type CardLedger = ReturnType<typeof useCardLedger>
