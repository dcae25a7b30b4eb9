import { openPlatform, storeApi } from '@/common/apis'
import { anyTime } from '@/common/reports'
import type { PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { sentQuantum } from '../../period/quantum'
import { products, type Product, type ProductName, type StaffRow, type Sums } from '../products'

export const staffOf = (name: ProductName) => (products[name] as Product).staff!

export const blankQuery = () => ({ source: 'app' as ProductName, period: anyTime() })

interface Reply {
  content: StaffRow[] | null
  total: number
  storeName?: string
}

export const loadStoreData = async (
  storeId: number,
  { source, period, ...page }: ReturnType<typeof blankQuery> & PageRequest,
) =>
  mapData(
    await openPlatform.anyCode.post<(Reply & Sums) | null>(`sorvane/dataReport/${staffOf(source).path}`, {
      storeId,
      ...sentQuantum(period),
      ...page,
    }),
    (reply) =>
      reply && {
        content: reply.content ?? [],
        totalElements: reply.total,
        storeName: reply.storeName,
        sums: reply as Sums,
      },
  )

export const deleteStaff = (storeId: number, { clerkId }: StaffRow) =>
  storeApi.del(`sorvane/StoreClerk/delete/${clerkId}/${storeId}`)
