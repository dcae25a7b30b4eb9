import { handOver, isServiceOrder, serviceKinds } from '@/common/order-lists'
import { useAnswer } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { can, storedRights } from '@/core/session'
import { storeForm } from '../storeForms'
import { loadPrintedOrder, loadPrintingStore, loadPrintRecord, serviceTypesOf } from './orderForms.api'
import { orderForm, roundRecord, serviceSheet, type OrderFormKind } from './orderSheet'

/** Any row of an order list will do. */
export interface OrderToPrint {
  orderId: number
  growNum?: number
  orderNum: string
  serviceType: number | string
  beginnerStoreId: number
  receivables?: number | string | null
  arrears?: number | string | null
  seryName?: string | null
  /** When the customer comes to select photos. */
  selectTime?: string | null
}

const isTold = ([, value]: [string, unknown]) => (value ?? '') !== ''
const withoutGaps = (told?: object | null) => Object.fromEntries(Object.entries(told ?? {}).filter(isTold))
/** What the service tells of an order; package and sums it may tell in its lists alone. */
const withRow = <Told extends object>(
  { seryName, receivables, arrears, selectTime }: OrderToPrint,
  ...told: (Told | null | undefined)[]
) => Object.assign({ seryName, receivables, arrears, selectDate: selectTime }, ...told.map(withoutGaps)) as Told

const editRight = 'orderManage_printOrderEdit'
function kindOf(order: OrderToPrint): OrderFormKind {
  if (isServiceOrder(order)) return 'service'
  return serviceKinds.is(order.serviceType, 'wedding', 'portrait', 'likeness', 'image') ? 'wedding' : 'child'
}

async function loadSheet(order: OrderToPrint, kind: OrderFormKind) {
  const mayEdit = storedRights.get()?.[editRight] === undefined ? undefined : can(editRight)
  const types = Promise.all([serviceTypesOf(order.beginnerStoreId), kind === 'wedding' ? serviceTypesOf() : []])
  const setting = async () => ({ kind, mayEdit, types: (await types).flat() })
  if (kind !== 'service') {
    const growNum = order.growNum ?? 1
    const [record, document] = await Promise.all([
      loadPrintRecord(order.orderId, growNum),
      loadPrintedOrder(order.orderId, { quiet: true }),
    ])
    const round = roundRecord((document.ok && document.data) || {}, growNum)
    return record.ok ? orderForm(withRow(order, round, record.data), await setting()) : undefined
  }
  const [document, store] = await Promise.all([
    loadPrintedOrder(order.orderId),
    loadPrintingStore(order.beginnerStoreId),
  ])
  if (!document.ok) return undefined
  return serviceSheet(withRow(order, document.data), (store.ok && store.data) || {}, await setting())
}

/**
 * Shows the form that fits an order's kind of service, ready to correct and print, until the user closes it.
 *
 *     const openOrderForm = useOrderPrint()
 *     await openOrderForm(row)
 */
export function useOrderPrint() {
  const open = useAnswer(() => import('./OrderForm.vue'))
  return async (order: OrderToPrint) => {
    handOver(order)
    const kind = kindOf(order)
    const sheet = await whileBusy(() => loadSheet(order, kind))
    if (!sheet) return
    if (storeForm().withoutStoreLine?.includes(kind)) sheet.storeLine = []
    await open({ sheet, storeId: order.beginnerStoreId })
  }
}
