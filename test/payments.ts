import { addFlow } from '../peers/payments/addFlow'
import { balanceOf, cardBalance } from '../peers/payments/balances'
import type { Flow } from '../peers/payments/records'
import { openStudio } from './studio'

/** A studio with an order on which nothing is paid yet. It has two takers, an add-on sale, and a customer with two cards. */
export function openUnpaidOrder(seryPrice = 1000) {
  const studio = openStudio()
  const { records } = studio
  const cards = records.collection('memberCards').where({ storeId: 1 }).slice(0, 2)
  const {
    id: orderId,
    customerId,
    orderClerks,
  } = records.collection('orders').where({ customerId: cards[0]!.customerId })[0]!
  records.collection('orders').patch(orderId, { seryPrice, discountAmount: 0 })
  records.collection('flows').removeWhere({ orderId })
  const usual = {
    orderId,
    customerId,
    storeId: 1,
    status: 1,
    collectionTypeId: 1,
    payMethodId: '1001',
    payMethod: '现金',
  }
  return {
    ...studio,
    orderId,
    customerId,
    orderClerks,
    cards,
    /** Somebody else books money. */
    book: (received: number, more: Partial<Flow> = {}) => addFlow(records, { ...usual, received, ...more }),
    flows: () => records.collection('flows').where({ orderId }),
    balance: () => balanceOf(records, orderId, 1),
    spentOnCards: () => cards.map(({ id }) => cardBalance(records, id).consumpAmount),
  }
}
