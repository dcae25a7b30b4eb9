import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import type { Page } from '@/core/blocks'
import { mapData } from '@/core/request'

const read = <T>(call: string, query: Record<string, string | number>, api = erpApi) =>
  api.get<T>(`/sorvane/photograph/${call}`, query)

/** The posts that a re-booking fills, by their fields in a round's row. */
export const posts = {
  photographerId: { title: '摄影师', roleId: 9 },
  dresserId: { title: '化妆师', roleId: 10 },
  guidanceId: { title: '引导师', roleId: 8 },
  beginnerId: { title: '初修师', roleId: 11 },
  refinerId: { title: '精修师', roleId: 12 },
  designerId: { title: '设计师', roleId: 13 },
} as const
export type Post = keyof typeof posts
export type PostHolders = Partial<Record<Post, number | '' | null>>

/** What a re-booking needs of a round's row. */
export interface RebookedRound extends RoundKey, PostHolders {
  orderNum: string
  serviceType?: number | string
  customerId: number
  customerName: string
  motherMobile?: string
  photographerDate?: string | null
  photographerEndDate?: string | null
  /** The spot that is meant, with its time and staff. */
  photoId?: number | '' | null
}

/** What names the shooting that is to be booked again. Without a spot, the next to be shot is meant. */
export type RebookedOrder = Pick<RebookedRound, 'orderNum' | 'growNum' | 'photoId'>

/** How a round stands by now; undefined when it has gone. */
export async function findRound({ orderNum, growNum, photoId }: RebookedOrder) {
  const rounds = { msg: orderNum, photoId, pageNumber: 1, pageSize: 999 }
  const found = await erpApi.post<Page<RebookedRound>>('/sorvane/photograph/list', rounds)
  return mapData(found, ({ content }) => {
    const round = content.find((one) => one.growNum === Number(growNum))
    return round && { photoId, ...round }
  })
}

export const loadHolders = (post: Post, orderId: number) =>
  read<{ id: number; name: string }[]>('selectGurer', { roleId: posts[post].roleId, orderId }, erpApi.anyCode)

type OrderFacts = Record<
  'orderNum' | 'motherName' | 'fatherName' | 'seryName' | 'motherMobile' | 'fatherMobile' | 'clerkName',
  string
> & { babyNames: string[] | null }
export const loadOrderFacts = (orderId: number) => read<OrderFacts>('selectOrderMsgByOrderId', { orderId })

export const loadEarlierBookings = (orderNum: string) =>
  read<{ clerkName: string; createTime: string; remark: string }[]>('selectYuYue', { orderNum })

interface Rebooking extends RoundKey, PostHolders {
  orderNum: string
  /** The user's. */
  storeId: number
  /** Where the shooting takes place, if that is known. */
  photoStoreId?: number
  customerId: number
  customerName: string
  mobile?: string
  photoDate: string
  photoTime: string
  /** Several slots may begin together. */
  photoEndTime: string
  photoId?: number | '' | null
  dayId: number | ''
  remark: string
}

/** The service knows the day, the time and the photographer by two names each. */
export const saveRebooking = (rebooking: Rebooking) =>
  erpApi.post('/sorvane/photograph/anginYuYue', {
    ...rebooking,
    appointmentTimel: rebooking.photoDate,
    dangQiDate: rebooking.photoTime,
    photoerId: rebooking.photographerId,
    isNeedDayId: rebooking.dayId !== '',
  })
