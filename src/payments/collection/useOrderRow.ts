import { computed, reactive } from 'vue'
import { erpApi } from '@/common/apis'
import { isServiceOrder, type ServiceOrderRow } from '@/common/order-lists'
import type { RoundKey } from '@/common/rounds'
import { useList, type Page } from '@/core/blocks'
import { mapData } from '@/core/request'
import type { OrderFacts, TradeTitle } from './trade.api'
import type { Ledger } from './useLedger'

const path = '/sorvane/guest/payment'
type Row = RoundKey & Partial<Omit<ServiceOrderRow, keyof RoundKey | keyof OrderFacts>> & OrderFacts

/** The rows of an order's number, in the list of its kind. */
async function findRows(queryParams: string, isService: boolean) {
  const body = { queryParams, pageNumber: 1, pageSize: 10 }
  const options = { quiet: true }
  if (isService) {
    const found = await erpApi.post<Page<Row> | null>(`${path}/getServiceList`, body, options)
    return mapData(found, (page) => page?.content)
  }
  const found = await erpApi.post<{ pageData: Page<Row> } | null>(`${path}/list`, body, options)
  return mapData(found, (reply) => reply?.pageData?.content)
}

const isTold = ([, value]: [string, unknown]) => value !== undefined && value !== null

/**
 * The order of a payment dialog as its list has it, for what the trade information leaves out: kind, package, discount and
 * staff. The dialog doesn't wait for it.
 */
export function useOrderRow(ledger: Ledger<{ title: TradeTitle }>, { orderId, growNum }: RoundKey, isService = false) {
  const orderNum = () => ledger.info?.title.orderNum
  const found = useList(() => findRows(orderNum()!, isService), { when: orderNum, about: orderNum })
  const row = computed(() => {
    const rows = found.rows.filter((one) => one.orderId === orderId)
    return rows.find((one) => Number(one.growNum) === growNum) ?? rows[0]
  })
  const order = computed(() => {
    if (!ledger.info) return undefined
    const told = Object.fromEntries(Object.entries(ledger.info.title).filter(isTold)) as unknown as TradeTitle
    return { ...row.value, ...told, orderId, growNum }
  })
  return reactive({
    /** Undefined until the ledger is loaded. */
    order,
    /** What the order is printed by. */
    toPrint: computed(() => {
      const { serviceType, beginnerStoreId } = order.value ?? {}
      return serviceType === undefined || beginnerStoreId === undefined
        ? undefined
        : { ...order.value!, serviceType, beginnerStoreId }
    }),
    isService: computed(() => isService || isServiceOrder(order.value ?? {})),
    /** The order's staff, as soon as they are known. */
    async clerks() {
      if (!ledger.info?.title.orderClerks && !row.value) await found.reload()
      return (order.value?.orderClerks ?? []).filter(({ clerkId }) => clerkId)
    },
  })
}

export type OrderRow = ReturnType<typeof useOrderRow>
