import { idsByKind, type Photo } from '@/common/photos'
import { callApi, post, erpApi, type CallResult } from '@/core/request'
import { signedInUser } from '@/core/session'
import type { StageRow } from '../stages'
import { lookOf, type PhotoStage } from './browsers'

const send = (path: string, body: object) => callApi(erpApi, post(path, body))

function customerOf({ orderId, customerId, customerName, motherMobile, orderNum, growNum }: StageRow) {
  return { orderId, customerId, customerName, mobile: motherMobile, orderNum, growNum }
}

type Sender = (ids: number[]) => Promise<CallResult<unknown>>

/** Photos and films have calls of their own, which go out together. */
function sendByKind(photos: readonly Photo[], sendPictures: Sender, sendVideos: Sender) {
  const { imgIds, videoIds } = idsByKind(photos)
  return Promise.all([
    ...(imgIds.length ? [sendPictures(imgIds)] : []),
    ...(videoIds.length ? [sendVideos(videoIds)] : []),
  ])
}

export const sendCounting = ({ growNum }: StageRow, photos: readonly Photo[], counts: 0 | 1) =>
  sendByKind(
    photos,
    (imgIds) => send('/sorvane/photograph/update/accounting/status', { growNum, imgIds, accountingStatus: counts }),
    (ids) => send('/video/updateAccounting', { growNum, ids, isAccounting: counts }),
  )

/** What becomes of the selection's copies: 0 they stay, 1 they go; without it, those go that nobody has picked. */
export interface DeleteReach {
  isDeleteSelect?: 0 | 1
}

export const sendDeletion = (
  row: StageRow,
  photos: readonly Photo[],
  place: { status: PhotoStage; type: number },
  reach: DeleteReach,
) =>
  sendByKind(
    photos,
    (imgIds) => send('/sorvane/picture/deleteImg', { ...customerOf(row), imgIds, ...place, ...reach }),
    (ids) => send('/video/deleteVideos', { ids, ...reach }),
  )

/** The selection's list deletes both kinds in one call. */
export const sendSelectionDeletion = (row: StageRow, photos: readonly Photo[], status: PhotoStage) =>
  send('/sorvane/picture/deleteImg', { ...customerOf(row), mobile: row.customerMobile, ...idsByKind(photos), status })

export const askForRepairs = ({ orderId, growNum }: StageRow, imgIdList: number[], stage: PhotoStage) =>
  send('erp/look/saveLookRepaire', {
    storeId: signedInUser().storeId,
    orderId,
    growNum,
    imgIdList,
    type: lookOf(stage),
  })

export const reportRepairs = (row: StageRow, imgIds: number[], status: PhotoStage) =>
  send('/sorvane/picture/updateLookRepaireStatus', { ...customerOf(row), imgIds, status })
