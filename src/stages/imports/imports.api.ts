import { erpApi } from '@/common/apis'
import { loadRoundRow, roundKeyOf, type RoundKey } from '@/common/rounds'
import { bookingKinds } from '@/common/slots'
import type { LookKind } from '../looks/looks.api'
import type { RoundState } from '../stage-reset/stageReset.api'

/** `isOk` 1: the customer has accepted the work. */
export const checkLook = (kind: LookKind, round: RoundKey) =>
  erpApi.post<{ isOk: number } | null>('/arrange/checkLookRepaireStatus', {
    ...roundKeyOf(round),
    type: bookingKinds[kind].arrangeSubType,
  })

/** How many imports the store's image server is working at. */
export const countImports = () => erpApi.post<number>('/imgServer/getImportCount')

interface IdleImport extends RoundKey {
  /** The folder's own name. */
  folderPath: string
  imgNum: number
  status: string
  guidanceId?: number | ''
  dresserId?: number | ''
}

export const addIdleImport = (idle: IdleImport) => erpApi.post('/imgServer/addFreeImport', idle)

/** How far a round is by now, whichever store has sold it; undefined when that can't be read. */
export async function loadStageNow(round: RoundKey) {
  const found = await loadRoundRow<RoundState>(round)
  return found.ok ? found.data : undefined
}
