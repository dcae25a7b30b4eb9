import { optionSource } from '@/core/blocks'
import { callApi, get, mapData, storeApi } from '@/core/request'

interface Named {
  id: number
  name: string
}

/** The store's departments, each with its staff. */
export const storeDepartments = optionSource(async () =>
  mapData(
    await callApi<(Named & { subList?: Named[] | null })[] | null>(
      storeApi,
      get('/sorvane/StoreClerk/getOrganization'),
    ),
    (departments) => departments?.map(({ id, name, subList }) => ({ id, name, subList: subList ?? [] })),
  ),
)
