import { marketing } from '@/common/apis'
import type { ShareItem, ShareResult, StoreKind } from '@/common/sharing'
import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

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
  mapData(await marketing.post<Page<RewardGood, 'list'>>(`${path}productList`, query), ({ list, total }) => ({
    content: list ?? [],
    totalElements: total,
  }))

/** All that the store has, to know them by their ids. */
export const allGoods = optionSource(async () =>
  mapData(await loadGoods({ pageNumber: 1, pageSize: 10_000 }), ({ content }) => content),
)

/** Adds a good, or changes the one with the id. */
export const saveGood = (form: GoodForm, id?: number) => marketing.post(`${path}addProduct`, { ...form, id })

export const loadGoodNames = () => marketing.get<{ name: string }[]>(`${path}productNameList`)

/** Refused while it is promised to somebody. */
export const deleteGood = (id: number) => marketing.get(`${path}deleteProduct`, { id })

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
    await marketing.get<Page<ReceivedGood, 'list'>>(`${path}receiveList`, { id, pageNumber, pageSize }),
    ({ list, total }) => ({ content: list ?? [], totalElements: total }),
  )
export const deleteReceived = (id: number) => marketing.get(`${path}deleteReceiveById`, { id })

export async function shareGoods(storeKinds: StoreKind[], items: ShareItem[]): Promise<ShareResult | undefined> {
  const goods = items.map(({ id, commodityNum }) => ({ id, productCount: Number(commodityNum) || 0 }))
  const result = await marketing.post<ShareResult>(`${path}share`, { storeKinds, goods })
  return result.ok ? result.data : undefined
}
