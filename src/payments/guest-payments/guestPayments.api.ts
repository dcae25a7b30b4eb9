import { erpApi } from '@/common/apis'
import type { ServiceOrderRow } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import type { Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { mapData, post } from '@/core/request'

/** Both lists have the same columns. */
export const columnType = 13

function blankQuery() {
  const { storeId } = signedInUser()
  return {
    queryParams: '',
    isArrears: '',
    isRefund: '',
    storeTypeId: '1',
    storeIds: [storeId],
    storeGroupIds: [storeId],
    sort: [] as SortOrder,
  }
}
export type PaymentQuery = ReturnType<typeof blankQuery>

export const blankRoundQuery = () => ({
  ...blankQuery(),
  seryName: '',
  /** The type of package, whatever the name says. */
  seryIds: '' as number | '',
  isHistoryOrder: 0,
  isRephoto: '',
  appointment: '',
})

export const blankServiceQuery = () => ({ ...blankQuery(), productId: '' as number | '', deposit: '' })

const request = (path: string, query: PaymentQuery) => post(`/sorvane/guest/payment/${path}`, { ...query, columnType })

export const loadRounds = async (query: PaymentQuery) =>
  mapData(
    await erpApi.send<{ pageData: Page<ServiceOrderRow> } | null>(request('list', query)),
    (reply) => reply?.pageData,
  )

export const loadServices = (query: PaymentQuery) =>
  erpApi.send<Page<ServiceOrderRow>>(request('getServiceList', query))
