import type { Page, PageRequest } from '@/core/blocks'
import { callApi, get, mapData, openPlatform } from '@/core/request'
import type { RoundActivityKind } from '@/common/activities'

export interface RoundPhoto {
  /** Small, larger and full size. */
  thumbnailUrl2: string
  thumbnailUrl: string
  imgUrl: string
}

/** A shooting whose photos an activity can show. */
export interface PhotoRound {
  id: number
  orderNum?: string
  customerName: string
  phone: string
  growNum: number
  photos: RoundPhoto[]
}

interface Row extends Omit<PhotoRound, 'phone' | 'photos'> {
  /** One list calls the phone so, the other so. */
  customerMobile?: string
  motherMobile?: string
  sorvaneImgVoList?: RoundPhoto[] | null
}

const paths = { preview: 'pre', album: 'album' }

export const loadRounds = async (
  kind: RoundActivityKind,
  { pageNumber, pageSize, ...query }: PageRequest & { id?: number; shootingTimes?: number; orderNum?: string },
) =>
  mapData(
    await callApi<Page<Row, 'list'>>(
      openPlatform,
      get(`/renren-fast/sorvaneOrder/${paths[kind]}/list`, {
        ...query,
        orderNum: encodeURIComponent(query.orderNum ?? ''),
        pageNum: pageNumber,
        pageSize,
      }),
      { okCode: [0, 1] },
    ),
    ({ list, total }) => ({
      content: (list ?? []).map(({ customerMobile, motherMobile, sorvaneImgVoList, ...row }): PhotoRound => ({
        ...row,
        phone: customerMobile ?? motherMobile ?? '',
        photos: sorvaneImgVoList ?? [],
      })),
      totalElements: total,
    }),
  )
