import { openUnpaidOrder } from '@test/payments'
import { expect, test } from 'vitest'
import { findCards } from './card-payment/cardPayment.api'
import { blankCollection } from './collection/collection'
import { loadTradeInfo, removeFlow } from './collection/trade.api'
import { saveEarlyPayment } from './early-payment/earlyPayment.api'
import { flowStatus } from './flow'
import { cardMethodId } from './pay-methods/payMethods.api'

const price = 300_000
const cents = (amount: unknown) => Math.round(Number(amount) * 100)

// The test keeps books of its own, in cents, and says beforehand what the service must accept.
test.each([1, 2, 3, 4])(
  'every cent stays in its place through random payments, corrections, refunds and deletions (%i)',
  async (seed) => {
    const below = (limit: number) => (seed = (seed * 48_271) % 2_147_483_647) % limit
    const { orderId, customerId, cards: owned, book } = openUnpaidOrder(price / 100)
    const { id: memberId, mobile } = owned[1]!
    const round = { orderId, growNum: 1 }

    async function read() {
      const [trade, cards] = await Promise.all([loadTradeInfo('early', round), findCards(mobile)])
      if (!trade.ok || !cards.ok) throw new Error('the books could not be read')
      return { ...trade.data, onCard: cents(cards.data.find(({ id }) => id === memberId)!.balance) }
    }
    let shown = await read()
    const charged = shown.onCard
    const books = new Map<number, { amount: number; byCard: boolean }>()
    const total = (onlyCard = false) =>
      [...books.values()].reduce((sum, one) => sum + (one.byCard || !onlyCard ? one.amount : 0), 0)

    for (let step = 0; step < 40; step++) {
      const [amount, byCard] = [1 + below(70_000), below(2) === 1]
      const method = { payMethodId: byCard ? cardMethodId : '1001', memberId: byCard ? memberId : 0 }
      const payments = shown.capitalFlows.filter(({ status }) => status !== flowStatus.earlyRefund)
      const action = payments.length ? (['pay', 'pay', 'correct', 'delete', 'refund'] as const)[below(5)] : 'pay'
      const flow = action === 'pay' ? undefined : payments[below(payments.length)]
      const former = (flow && books.get(flow.id)) ?? { amount: 0, byCard: false }
      const isRefunded = former.amount > Math.min(total(), total(former.byCard))

      if (action === 'refund') {
        const back = Math.min(amount, total(), byCard ? total(true) : total() - total(true))
        const refund = { ...method, status: flowStatus.earlyRefund, collectionTypeId: flowStatus.earlyRefund }
        if (back > 0) books.set(book(back / 100, refund).id, { amount: -back, byCard })
      } else if (action === 'delete') {
        expect((await removeFlow(flow!)).ok).toBe(!isRefunded)
        if (!isRefunded) books.delete(flow!.id)
      } else {
        const form = {
          ...blankCollection(),
          collectionTypeId: 1,
          received: (amount / 100).toFixed(2),
          achievements: [],
        }
        const result = await saveEarlyPayment({ ...form, ...round, ...method, customerId, id: flow?.id })
        const isCovered = !byCard || amount <= charged - total(true) + (former.byCard ? former.amount : 0)
        expect(result.ok).toBe(!isRefunded && isCovered && amount <= price - total() + former.amount)
        if (result.ok) books.set(Number(result.data), { amount, byCard })
      }

      shown = await read()
      expect([shown.title.beforeRreceived, shown.title.beforeArreas].map(cents)).toEqual([total(), price - total()])
      expect(shown.onCard).toBe(charged - total(true))
      expect(new Map(shown.capitalFlows.map(({ id, received }) => [id, received]))).toEqual(
        new Map([...books].map(([id, one]) => [id, Math.abs(one.amount) / 100])),
      )
    }
  },
)
