import { bookingKinds } from '@/common/slots'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { callApi, post, erpApi } from '@/core/request'
import { userInfo } from '@/core/session'
import type { StageRow } from '../stages'
import type { LookKind } from '../looks/looks.api'

/** `isOk` 1: the customer has accepted the work. */
export const checkLook = (kind: LookKind, round: RoundKey) =>
  callApi<{ isOk: number } | null>(
    erpApi,
    post('/arrange/checkLookRepaireStatus', { ...roundKeyOf(round), type: bookingKinds[kind].arrangeSubType }),
  )

/** How many imports the store's image server is working at. */
export const countImports = () => callApi<number>(erpApi, post('/imgServer/getImportCount'))

export interface IdleImport extends RoundKey {
  /** The folder's own name. */
  folderPath: string
  imgNum: number
  status: string
  guidanceId?: number | ''
  dresserId?: number | ''
}

export const addIdleImport = (idle: IdleImport) => callApi(erpApi, post('/imgServer/addFreeImport', idle))

/** How far a round is by now; undefined when that can't be read. */
export async function loadStageNow({ orderId, growNum, orderNum }: RoundKey & { orderNum: string }) {
  const stores = [userInfo()?.storeId]
  const query = { queryParams: orderNum, storeIds: stores, storeGroupIds: stores, pageNumber: 1, pageSize: 50 }
  const found = await callApi<{ page: { content: StageRow[] | null } } | null>(
    erpApi,
    post('/sorvane/erpOrder/list', query),
    { quiet: true },
  )
  const rows = (found.ok && found.data?.page.content) || []
  return rows.find((row) => row.orderId === orderId && row.growNum === growNum)
}
