import { erpApi } from '@/common/apis'
import { roundKeyOf, type OrderRow, type RoundKey } from '@/common/order-lists'
import type { Reset } from './resets'

/** How far a round is, with the facts by which staff know it again. */
// prettier-ignore
export type RoundState = RoundKey & Pick<OrderRow,
  | 'photographerStatus' | 'beginnerStatus' | 'selectStatus' | 'refinerStatus' | 'designerStatus'
  | 'lookRefinerStatus' | 'lookDesignerStatus'
  | 'photographerUploadDate' | 'beginnerUploadDate' | 'selectFinishDate' | 'refinerUploadDate' | 'designerUploadDate'
  | 'lookRefinerFinishDate' | 'lookDesignerFinishDate'
  | 'arrangeNum' | 'serviceTypeName' | 'openOrderTime' | 'channelName' | 'seryName' | 'seryPrice' | 'clerkName'
  | 'customerName' | 'customerMobile'
>

export const resetStatus = (round: RoundKey, { number }: Reset, clearsShares: boolean) =>
  erpApi.post('arrange/update/upload/status', {
    ...roundKeyOf(round),
    status: number,
    isClearKpi: Number(clearsShares),
  })

export const resetDate = (round: RoundKey, { number }: Reset, uploadDate: string) =>
  erpApi.post('arrange/update/upload/date', { ...roundKeyOf(round), status: number, uploadDate })
