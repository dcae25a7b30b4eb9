import { cloudStates } from '@/common/image-server'
import { links } from '@/common/links'
import { signedInUser } from '@/common/session'
import { toast } from '@/core/feedback'
import { openAppWindow } from '@/core/host'
import { can } from '@/core/session'
import type { Authorisation, StageRow } from '@/stages'
import { authorisation, listAddress } from '../handOver'

type Admission = Authorisation & { source: number }

export const mustCacheFirst = () => can('choosePhotosList_cacheBeforeSelect')

function windowRoute(row: StageRow, { source, token, selectStatus }: Admission) {
  const { orderId, orderNum, growNum, allGrowNum, customerId, clerkName } = row
  const { lookDesignerStoreId, lookRefinerStoreId, arrangeNum, beginnerStoreId, serviceType, serviceTypeId } = row
  const query = {
    selectImgStatus: source,
    orderTypes: row.serviceTypeName,
    status: signedInUser().imgServer ? cloudStates.is(row.pushYunStatus, 'pushing') : row.isImgExist === 1,
    orderId,
    orderNum,
    growNum,
    allGrowNum,
    customerId,
    clerkName,
    ...(token && { randomToken: token }),
    selectStatus,
    cacheBeforeSelect: Number(mustCacheFirst()),
    lookDesignerStoreId,
    lookRefinerStoreId,
    mobile: row.customerMobile,
    name: row.customerName,
    arrangeNum,
    beginnerStoreId,
    serviceType,
    serviceTypeId,
  }
  const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value ?? '')}`)
  return `#${links.selectionWindow}?${pairs.join('&')}`
}

/** A round has one window: one that is open comes to the front. */
export async function openSelectionWindow(row: StageRow, admission: Admission) {
  const { isGuarded, selectStatus, token = '' } = admission
  authorisation.set({ randomToken: token, selectStatus: isGuarded ? selectStatus : 0 })
  listAddress.set(window.location.href)
  const size = { width: screen.availWidth, height: screen.availHeight }
  await openAppWindow(windowRoute(row, admission), row.arrangeNum, size).catch((error: Error) =>
    toast.error(error.message),
  )
}
