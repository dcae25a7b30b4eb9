import { localValue, sessionText, sessionValue } from '@/core/storage'

// How one screen hands an order to the next.

/** The number of the order that the next screen should find. */
export const orderToFind = sessionText('selectOrderNum')
export const serviceOrderToFind = sessionText('serviceorderNum')

/** The order that a stage list was left with. */
export const leftOrder = {
  markedId: sessionValue<unknown>('activeOrderId'),
  id: sessionValue<unknown>('orderId'),
  isService: sessionValue<unknown>('isServe'),
}

export const forgetLeftOrder = () => Object.values(leftOrder).forEach((part) => part.remove())

/** With `paizhao` "false", the form of the shooting record doesn't load the order's video record when it next opens. */
export const shootingRecordHint = localValue<{ paizhao: string }>('sundry')
