import { sessionText, sessionValue } from '@/core/storage'

// How one screen hands an order to the next.

/** The number of the order that the next screen should find. */
export const orderToFind = sessionText('selectOrderNum')
export const serviceOrderToFind = sessionText('serviceorderNum')

/** The order that a stage list was left with. */
export const leftOrder = {
  markedId: sessionValue<unknown>('activeOrderId'),
  id: sessionValue<unknown>('orderId'),
  /** What was to follow the record of its stage, and which stage that was. */
  nextStep: sessionValue<unknown>('isServe'),
  stage: sessionText('isServeStage'),
}

export const forgetLeftOrder = () => Object.values(leftOrder).forEach((part) => part.remove())
