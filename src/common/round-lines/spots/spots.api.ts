import type { DictionaryEntry } from '@/core/fields'
import { mapData, type Api } from '@/core/request'

export interface SpotForm {
  /** None on a new spot. */
  id?: number
  scenicName: string
  scenicTypeId: number | ''
  /** The category's name. */
  scenicType: string
  /** How demanding a shooting is there. */
  level: string
  /** The spot's class, which nobody edits here. */
  type?: string
}

/** A place where customers are photographed. */
export interface Spot extends SpotForm {
  id: number
  scenicTypeId: number
  /** The same as `id`, under the name that packages and orders have for it. */
  scenicId: number
}

interface SpotCategory {
  id: number
  /** 0: it belongs to no store, and none can delete it. */
  storeId: number
  scenicType: string
}

export interface SpotQuery {
  scenicName: string
  scenicTypeId: number | ''
}

/** The order service and the open platform answer these calls alike. */
export function spotCalls(service: Api) {
  const call = <T>(url: string, data?: object) =>
    service.post<T>(`product/scenic/${url}`, data, { fields: { type: 'text' } })
  return {
    loadSpots: (query: SpotQuery) => call<Spot[]>('list', query),
    saveSpot: (form: SpotForm) => call('save', form),
    deleteSpot: (id: number) => call(`delete/${id}`),
    async loadCategories() {
      return mapData(await call<SpotCategory[]>('type/list'), (categories) =>
        (categories ?? []).map(({ scenicType, ...category }) => ({ ...category, value: scenicType })),
      )
    },
    addCategory: (scenicType: string) => call('type/save', { scenicType }),
    deleteCategory: (id: DictionaryEntry['id']) => call(`type/delete/${id}`),
  }
}
