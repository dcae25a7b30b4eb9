import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { callApi, get, mapData, post, requestOpenPlatform } from '@/core/request'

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
}

export const blankGood = () => ({ name: '', url: '', productCount: '' as number | string })
export type GoodForm = ReturnType<typeof blankGood>

const path = '/renren-fast/jia/friend/product/'
/** Only refusals are told by a code of their own. */
const okCode = [0, 1]

export const loadGoods = async (query: PageRequest & { name?: string; ids?: number[] }) =>
  mapData(
    await callApi<Page<RewardGood, 'list'>>(requestOpenPlatform, post(`${path}productList`, query), { okCode }),
    ({ list, total }) => ({ content: list ?? [], totalElements: total }),
  )

/** All that the store has, to know them by their ids. */
export const allGoods = optionSource(async () =>
  mapData(await loadGoods({ pageNumber: 1, pageSize: 10_000 }), ({ content }) => content),
)

/** Adds a good, or changes the one with the id. */
export const saveGood = (form: GoodForm, id?: number) =>
  callApi(requestOpenPlatform, post(`${path}addProduct`, { ...form, id }), { okCode })

export const loadGoodNames = () =>
  callApi<{ name: string }[]>(requestOpenPlatform, get(`${path}productNameList`), { okCode })
