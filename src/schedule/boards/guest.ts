import type { ServiceOrderRow } from '@/common/order-lists'

type Look = 'Refiner' | 'Designer'

/** One booking of a round: a spot of its shooting, an appointment, or a service. */
export interface Guest
  extends
    Omit<ServiceOrderRow, 'orderType'>,
    Partial<Record<'arrangeSubId' | 'serviceId' | 'productId' | 'isUseSchedule', number>>,
    Partial<Record<'photoId' | 'dresserId', number | ''>>,
    Partial<
      Record<`look${Look}${'Start' | 'End'}Date` | `customerConfirm${Look}Url` | `select${'Start' | 'End'}Date`, string>
    >,
    Partial<Record<`customerLook${Look}Status` | 'pushYunStatus' | 'customerSex' | 'spouseSex', number | string>>,
    Partial<Record<'week' | 'teamName' | 'serviceDate' | 'photoSchemeStatus', string>> {
  /** Made by the page. */
  key: string
  /** The code of the order's kind. */
  orderType: number | string
  /** A service's remark; all others have theirs in `remark`. */
  scheduleRemark?: string | null
  backColor?: string | null
  /** Null unless the shooting was moved. */
  editPhotographerTime?: string | null
}

/** A row of a day list: a guest, or a place of a slot that is free or disabled. */
export interface BoardRow extends Partial<Guest>, Partial<Record<`forbidden${'Reason' | 'Clerk' | 'Time'}`, string>> {
  key: string
  forbiddenId?: number | null
  /** The row continues the order of the one above. */
  isNotFirst?: boolean
}

export const isGuest = (row: BoardRow | undefined): row is BoardRow & Guest => Boolean(row?.orderId)

/** Free or disabled. What is booked may come without its order's id: a service does. */
export const isPlace = ({ orderId, orderNum, arrangeNum, serviceId }: BoardRow) =>
  !orderId && !orderNum && !arrangeNum && !serviceId

/** Rows come with the text. */
export const serviceState = { open: '未服务', done: '已服务', cancelled: '已取消' } as const
