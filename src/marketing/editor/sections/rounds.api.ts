import type { RoundActivityKind } from '@/common/activities'
import { marketing } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export interface RoundPhoto {
  /** Small, larger and full size. */
  thumbnailUrl2: string
  thumbnailUrl: string
  imgUrl: string
}

/** A round whose photos an activity can show. */
export interface PhotoRound extends RoundKey {
  orderNum?: string
  customerName: string
  phone: string
  photos: RoundPhoto[]
}

interface Row extends Omit<PhotoRound, 'orderId' | 'phone' | 'photos'> {
  /** Of the order. */
  id: number
  /** One list calls the phone so, the other so. */
  customerMobile?: string
  motherMobile?: string
  sorvaneImgVoList?: RoundPhoto[] | null
}

const paths = { preview: 'pre', album: 'album' }

interface Query {
  orderNum?: string
  id?: number
  shootingTimes?: number
}
const find = async (kind: RoundActivityKind, { pageNumber, pageSize, ...query }: Query & PageRequest) =>
  mapData(
    await marketing.get<Page<Row, 'list'>>(`/renren-fast/sorvaneOrder/${paths[kind]}/list`, {
      ...query,
      orderNum: encodeURIComponent(query.orderNum ?? ''),
      pageNum: pageNumber,
      pageSize,
    }),
    ({ list, total }) => ({
      content: (list ?? []).map(
        ({ id: orderId, customerMobile, motherMobile, sorvaneImgVoList, ...row }): PhotoRound => ({
          ...row,
          orderId,
          phone: customerMobile ?? motherMobile ?? '',
          photos: sorvaneImgVoList ?? [],
        }),
      ),
      totalElements: total,
    }),
  )

export const loadRounds = (kind: RoundActivityKind, query: { orderNum: string } & PageRequest) => find(kind, query)
/** Undefined where the round has no photos to show. */
export const loadRound = async (kind: RoundActivityKind, { orderId: id, growNum: shootingTimes }: RoundKey) =>
  mapData(await find(kind, { id, shootingTimes, pageNumber: 1, pageSize: 5 }), ({ content }) => content[0])
