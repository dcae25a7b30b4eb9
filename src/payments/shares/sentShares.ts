import { rounded, type Amount } from '../money'
import type { ShareGroup, ShareRow } from './share'

/** What one kind of money sends of a share in its own way. */
export interface OwnFields {
  /** In yuan: as the editor shows it unless given. */
  result?: Amount
  /** Who gets how much, in one text. */
  achievementInfo?: string
  isMaster?: number | string
  /** The place from 1 unless given; for some money the service keeps the number of rows plus one on each. */
  sort?: number
  /** Department and person as a pair. */
  echolist?: [departmentId: number, clerkId: number]
}

export const resultInCents = ({ result }: ShareRow) => rounded(result)

export const earningsText = (rows: readonly ShareRow[], resultOf: (row: ShareRow) => Amount = ({ result }) => result) =>
  rows.map((row) => `${row.clerkName}:${resultOf(row)}`).join(';')

export const staffPath = ({ departmentId, clerkId }: ShareRow): OwnFields['echolist'] =>
  departmentId ? [Number(departmentId), Number(clerkId)] : undefined

/** The `achievements` of a request. */
export function sentShares(
  { rows, amount }: ShareGroup,
  ownFields?: (row: ShareRow, place: number, rows: readonly ShareRow[]) => OwnFields,
) {
  const money = rounded(amount)
  const achievementInfo = earningsText(rows)
  return rows.map((row, place) => {
    const { id, clerkId, clerkName, clerkType, scenicName, achievementType } = row
    const percentage = row.percentage || 0
    const { result = row.result || 0, ...own } = ownFields?.(row, place, rows) ?? {}
    return {
      ...(row.ofLine && { ...row.ofLine, departmentId: row.departmentId }),
      id,
      clerkId,
      clerkName,
      clerkType,
      scenicName,
      achievementType,
      achievementInfo,
      money,
      amount: money,
      rate: percentage,
      percentage,
      result,
      achievementAmount: result,
      sort: place + 1,
      ...own,
    }
  })
}

export type SentShare = ReturnType<typeof sentShares>[number]
