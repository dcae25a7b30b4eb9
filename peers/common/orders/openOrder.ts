import { dayOf } from '../../kernel/days'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankOrder, blankRound, blankStages, type Order, type Round } from './records'

type NewOrder = Partial<Order> & Pick<Order, 'storeId' | 'customerId' | 'serviceTypeId'>

/** The day, the store, and the order's place among those of that day. Numbers of deleted orders are never given again. */
function nextOrderNum({ collection }: Studio, storeId: number, createTime: string) {
  const start = dayOf(createTime).replaceAll('-', '').slice(2) + String(storeId).padStart(2, '0')
  const numberAt = (place: number) => start + String(place).padStart(3, '0')
  let place = 1
  const isGiven = (number: string) =>
    [number, `RE-${number}`].some((orderNum) => collection('orders').where({ orderNum }).length)
  while (isGiven(numberAt(place))) place++
  return numberAt(place)
}

export const packageLabelOf = ({ collection }: Studio, seryId: unknown) =>
  collection('packages').find(seryId)?.seryLabel ?? ''

/** Whoever gets an order is won: nobody has to call them for it, or to decide what becomes of the enquiry. */
export function settleEnquiry({ collection }: Studio, customerId: number) {
  collection('customers').patch(customerId, { followTime: '' })
  for (const { id } of collection('audits').where({ customerId, result: 'waiting' })) {
    collection('audits').patch(id, { result: 'repealed' })
  }
}

/** A new order, still without rounds. */
export function openOrder(studio: Studio, { createTime = momentText(), ...fields }: NewOrder) {
  const { collection } = studio
  settleEnquiry(studio, fields.customerId)
  return collection('orders').insert({
    ...blankOrder,
    seryLabel: packageLabelOf(studio, fields.seryId),
    serviceType: collection('serviceTypes').find(fields.serviceTypeId)!.serviceType,
    orderNum: nextOrderNum(studio, fields.storeId, createTime),
    createTime,
    ...fields,
  })
}

export const addRound = (
  { collection }: Studio,
  order: Readonly<Order>,
  growNum: number,
  fields: Partial<Round> = {},
) =>
  collection('rounds').insert({
    ...blankRound,
    orderId: order.id,
    growNum,
    arrangeNum: `${order.orderNum}-${growNum}`,
    serviceTypeId: order.serviceTypeId,
    stages: blankStages(order.storeId),
    ...fields,
  })
