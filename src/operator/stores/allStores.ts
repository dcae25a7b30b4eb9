import { storeApi } from '@/common/apis'
import { optionSource, useOptions, type Page } from '@/core/blocks'
import { mapData } from '@/core/request'

interface ListedStore {
  id: number
  storeName: string
}

const loadAllStores = async () =>
  mapData(
    await storeApi.post<Page<ListedStore>>('sorvane/store/listPage', { pageNumber: 1, pageSize: 999_999 }),
    ({ content }) => (Array.isArray(content) ? content : []).map(({ id, storeName }) => ({ storeId: id, storeName })),
  )

export const allStores = optionSource(loadAllStores)
/** The stores of all groups, for the operator's choices. */
export const useAllStores = () => useOptions(allStores)
