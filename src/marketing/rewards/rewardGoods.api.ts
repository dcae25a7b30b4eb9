import type { ShareItem, ShareResult, StoreKind } from '@/common/sharing'
import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { mapData, openPlatform } from '@/core/request'
import { eitherCode } from '../replies'

/** A good that customers earn by inviting friends. */
export interface RewardGood {
  id: number
  name: string
  url: string
  productCount: number
  /** Handed over, and left. */
  receiveCount: number
  elseCount: number
  createDate: string
  /** Of the store that has put it up first. */
  originStoreName?: string
}

export const blankGood = () => ({ name: '', url: '', productCount: '' as number | string })
export type GoodForm = ReturnType<typeof blankGood>

const path = '/renren-fast/jia/friend/product/'

export const loadGoods = async (query: PageRequest & { name?: string; ids?: number[] }) =>
  mapData(
    await openPlatform.post<Page<RewardGood, 'list'>>(`${path}productList`, query, { okCode: eitherCode }),
    ({ list, total }) => ({ content: list ?? [], totalElements: total }),
  )

/** All that the store has, to know them by their ids. */
export const allGoods = optionSource(async () =>
  mapData(await loadGoods({ pageNumber: 1, pageSize: 10_000 }), ({ content }) => content),
)

/** Adds a good, or changes the one with the id. */
export const saveGood = (form: GoodForm, id?: number) =>
  openPlatform.post(`${path}addProduct`, { ...form, id }, { okCode: eitherCode })

export const loadGoodNames = () =>
  openPlatform.get<{ name: string }[]>(`${path}productNameList`, undefined, { okCode: eitherCode })

/** Refused while it is promised to somebody. */
export const deleteGood = (id: number) => openPlatform.get(`${path}deleteProduct`, { id }, { okCode: eitherCode })

export interface ReceivedGood {
  id: number
  headUrl: string
  nickName: string
  name: string
  mobile: string
  createDate: string
  clerkName: string
}
export const loadReceived = async (id: number, { pageNumber, pageSize }: PageRequest) =>
  mapData(
    await openPlatform.get<Page<ReceivedGood, 'list'>>(
      `${path}receiveList`,
      { id, pageNumber, pageSize },
      { okCode: eitherCode },
    ),
    ({ list, total }) => ({ content: list ?? [], totalElements: total }),
  )
export const deleteReceived = (id: number) =>
  openPlatform.get(`${path}deleteReceiveById`, { id }, { okCode: eitherCode })

export async function shareGoods(storeKinds: StoreKind[], items: ShareItem[]): Promise<ShareResult | undefined> {
  const goods = items.map(({ id, commodityNum }) => ({ id, productCount: Number(commodityNum) || 0 }))
  const result = await openPlatform.post<ShareResult>(`${path}share`, { storeKinds, goods }, { okCode: eitherCode })
  return result.ok ? result.data : undefined
}
