import { erpApi } from '@/common/apis'
import { idsByKind, versionsOf, type Photo } from '@/common/photos'
import { signedInUser } from '@/common/session'
import type { CallResult } from '@/core/request'
import type { PhotoStage, StageRow } from '../stages'
import { lookOf } from './browsers'

const send = (path: string, body: object) => erpApi.post(path, body)

function customerOf({ orderId, customerId, customerName, motherMobile, orderNum, growNum }: StageRow) {
  return { orderId, customerId, customerName, mobile: motherMobile, orderNum, growNum }
}

/** What names photos or films in a request. */
interface Named {
  ids: number[]
  versions: ReturnType<typeof versionsOf>
}
type Sender = (named: Named) => Promise<CallResult<unknown>>

/** Photos and films have calls of their own, which go out together. */
function sendByKind(photos: readonly Photo[], sendPictures: Sender, sendVideos: Sender) {
  const { imgIds, videoIds } = idsByKind(photos)
  const versions = versionsOf(photos)
  return Promise.all([
    ...(imgIds.length ? [sendPictures({ ids: imgIds, versions })] : []),
    ...(videoIds.length ? [sendVideos({ ids: videoIds, versions })] : []),
  ])
}

export const sendCounting = ({ growNum }: StageRow, photos: readonly Photo[], counts: 0 | 1) =>
  sendByKind(
    photos,
    ({ ids: imgIds, versions }) =>
      send('/sorvane/photograph/update/accounting/status', { growNum, imgIds, versions, accountingStatus: counts }),
    (named) => send('/video/updateAccounting', { growNum, ...named, isAccounting: counts }),
  )

/** What becomes of the selection's copies: 0 they stay, 1 they go; without it, those go that nobody has picked. */
export interface DeleteReach {
  isDeleteSelect?: 0 | 1
}

/** `kind` is the kind of import. A deletion that spares the selection's copies names both by other codes. */
export function sendDeletion(
  row: StageRow,
  photos: readonly Photo[],
  { stage, kind }: { stage: PhotoStage; kind: number },
  reach: DeleteReach,
) {
  const place = reach.isDeleteSelect === 0 ? { status: 0, type: stage || kind } : { status: stage, type: kind }
  return sendByKind(
    photos,
    ({ ids: imgIds, versions }) =>
      send('/sorvane/picture/deleteImg', { ...customerOf(row), imgIds, versions, ...place, ...reach }),
    (named) => send('/video/deleteVideos', { ...named, ...reach }),
  )
}

/** The selection's list deletes both kinds in one call. */
export const sendSelectionDeletion = (row: StageRow, photos: readonly Photo[], status: PhotoStage) =>
  send('/sorvane/picture/deleteImg', {
    ...customerOf(row),
    mobile: row.customerMobile,
    ...idsByKind(photos),
    versions: versionsOf(photos),
    status,
  })

/** Films aren't repaired. */
const pictures = (photos: readonly Photo[]) => ({ ids: idsByKind(photos).imgIds, versions: versionsOf(photos) })

export function askForRepairs({ orderId, growNum }: StageRow, photos: readonly Photo[], stage: PhotoStage) {
  const { ids: imgIdList, versions } = pictures(photos)
  const round = { storeId: signedInUser().storeId, orderId, growNum }
  return send('erp/look/saveLookRepaire', { ...round, imgIdList, versions, type: lookOf(stage) })
}

export function reportRepairs(row: StageRow, photos: readonly Photo[], status: PhotoStage) {
  const { ids: imgIds, versions } = pictures(photos)
  return send('/sorvane/picture/updateLookRepaireStatus', { ...customerOf(row), imgIds, versions, status })
}
