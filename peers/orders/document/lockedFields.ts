import { serviceKinds } from '../../../facts/orders'
import { productIdBehind } from '../../common/catalogue/productNumbers'
import type { Order } from '../../common/orders/records'
import { allowed, notAllowed } from '../../common/organisation/access'
import { settingsOf } from '../../common/organisation/storeSettings'
import type { Answer, Call } from '../../kernel/endpoint'
import { cents } from '../../kernel/money'
import type { SentOrder } from './sentOrder'

type Head = Pick<Order, 'storeId' | 'serviceType'> & Partial<Pick<Order, 'id' | 'customerId'>>

/** Whether an order changes what the forms let only some people change. A new one has no id. */
export function whyLocked(
  call: Call<unknown>,
  { id, customerId, storeId, serviceType }: Readonly<Head>,
  { customer, rounds }: Pick<SentOrder, 'customer' | 'rounds'>,
): Answer | undefined {
  const { collection } = call
  const spots = rounds.flatMap((sentRound) => sentRound.spots)

  const known = collection('customers').find(customerId)
  const isOtherPhone = Boolean(known && customer.mobile !== known.mobile)
  const isOtherClothing = spots.some((spot) => {
    const stored = collection('arrangements').find(spot.id)
    const { clothNum = stored?.clothNum } = spot.fields
    return stored && clothNum !== stored.clothNum
  })
  const isBooked = !id && settingsOf(call, storeId).photoScheduleStatus !== 0 && spots.some(({ time }) => time?.start)
  const isOtherPrice =
    serviceType === serviceKinds.service &&
    rounds
      .flatMap(({ services }) => services)
      .some(({ id: lineId, fields: { productId = 0, productPrice = 0 } }) => {
        const price =
          collection('orderServices').find(lineId)?.productPrice ??
          collection('products').find(productIdBehind(productId))?.productPrice
        return price !== undefined && cents(price) !== cents(productPrice)
      })

  const rights: [isNeeded: boolean, ...anyOf: string[]][] = [
    [isOtherPhone, 'orderManage_editPhone'],
    [isOtherClothing, 'orderManage_editClothingInfo', 'orderManage_orderInfoEdit'],
    [isBooked, 'billing_editPhotographerAppointTime'],
    [isOtherPrice, 'billing_billing_service_productPrice'],
  ]
  return rights.some(([isNeeded, ...anyOf]) => isNeeded && !allowed(call, ...anyOf)) ? notAllowed() : undefined
}
