import { erpApi } from '@/common/apis'
import { optionSource } from '@/core/blocks'

export interface FlowCategory {
  id: number
  categoryName: string
  innerCategorys?: FlowCategory[] | null
}

/** What money is booked under, of every kind of flow. */
export const flowCategories = optionSource(() =>
  erpApi.post<FlowCategory[]>('/sorvane/guest/payment/getAllCategorys', { type: '0' }),
)

/** The ids of the first, second and third level in some paths, each once. */
export const idsByLevel = (paths: readonly number[][]) =>
  [0, 1, 2].map((level) => [...new Set(paths.flatMap((path) => path[level] ?? []))]) as [number[], number[], number[]]
