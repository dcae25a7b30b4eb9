import { expect, test } from 'vitest'
import { cardMethodId } from '@facts/codes'
import { openUnpaidOrder } from '@test/payments'
import { randomNumbers } from '@test/randomNumbers'
import { blankCollection } from './collection/collection'
import { loadTradeInfo, removeFlow } from './collection/trade.api'
import { saveEarlyPayment } from './early-payment/earlyPayment.api'
import { isVoided } from './flow'
import { loadCard, rechargeCard, refundCard, refundPart } from './member-cards/cards.api'
import { refundKinds, saveRefund, voidRefund } from './refund/refund.api'

const price = 300_000
const cents = (amount: unknown) => Math.round(Number(amount) * 100)
const typed = (amount: number) => (amount / 100).toFixed(2)
const actions = [
  'pay',
  'pay',
  'pay',
  'correct',
  'delete',
  'refund',
  'refund',
  'void',
  'recharge',
  'refundCard',
] as const

// The test keeps books of its own, in cents, and says beforehand what the service must accept.
test.each([1, 2, 3, 4])(
  'every cent stays in its place through random payments, corrections, refunds, recharges and deletions (%i)',
  async (seed) => {
    const below = randomNumbers(seed)
    const { orderId, customerId, cards: owned, lastId } = openUnpaidOrder({ seryPrice: price / 100 })
    const memberId = owned[1]!.id
    const round = { orderId, growNum: 1 }

    async function read() {
      const [trade, card] = await Promise.all([loadTradeInfo('early', round), loadCard(memberId)])
      if (!trade.ok || !card.ok) throw new Error('the books could not be read')
      return { ...trade.data, card: card.data.member }
    }
    let shown = await read()
    const charged = { paid: cents(shown.card.received), gift: cents(shown.card.giveAmount) }
    /** Refunds are below 0, and know which payments they took. */
    interface Entry {
      amount: number
      byCard: boolean
      left: number
      parts: [from: Entry, amount: number][]
    }
    const books = new Map<number, Entry>()
    const total = (onlyCard = false) =>
      [...books.values()].reduce((sum, one) => sum + (one.byCard || !onlyCard ? one.amount : 0), 0)
    const onCard = () => charged.paid + charged.gift - total(true)
    /** What can go back in cash, or to a card: what was paid alike first, then the newest. */
    const sources = (byCard: boolean) =>
      [...books.values()]
        .filter((one) => one.left > 0 && (byCard || !one.byCard))
        .toReversed()
        .toSorted((one, other) => Number(other.byCard) - Number(one.byCard))
    const refundable = (byCard: boolean) => sources(byCard).reduce((sum, { left }) => sum + left, 0)
    function refund(amount: number, byCard: boolean): Entry {
      let rest = amount
      const parts = sources(byCard).map((from): [Entry, number] => {
        const part = Math.min(rest, from.left)
        rest -= part
        from.left -= part
        return [from, part]
      })
      return { amount: -amount, byCard, left: 0, parts }
    }
    /** Whether an action is about a payment (1) or a refund (-1) that is there. */
    const signs: Partial<Record<(typeof actions)[number], number>> = { correct: 1, delete: 1, void: -1 }
    function flowFor(action: (typeof actions)[number]) {
      const sign = signs[action]
      if (!sign) return undefined
      const flows = shown.capitalFlows.filter(({ id }) => Math.sign(books.get(id)?.amount ?? 0) === sign)
      return flows[below(flows.length || 1)]
    }

    for (let step = 0; step < 80; step++) {
      const action = actions[below(actions.length)]!
      const amount = 1 + below(70_000)
      const byCard = below(2) === 1
      const cash = { ...blankCollection(), payMethodId: '1001', received: typed(amount), achievements: [] }
      const money = { ...cash, ...round, customerId, ...(byCard && { payMethodId: cardMethodId, memberId }) }
      const flow = flowFor(action)
      const former = (flow && books.get(flow.id)) ?? { amount: 0, byCard: false, left: 0, parts: [] }
      const isRefunded = former.amount > former.left

      if (action === 'refund') {
        const result = await saveRefund({ ...money, collectionTypeId: refundKinds.early.code })
        expect(result.ok).toBe(amount <= refundable(byCard))
        if (result.ok) books.set((await read()).capitalFlows[0]!.id, refund(amount, byCard))
      } else if (action === 'void' && flow) {
        const fits = total() - former.amount <= price && (!former.byCard || -former.amount <= onCard())
        expect((await voidRefund(flow.id)).ok).toBe(fits)
        if (fits) for (const [from, part] of former.parts) from.left += part
        if (fits) books.delete(flow.id)
      } else if (action === 'recharge') {
        const gift = below(5000)
        const charge = { ...cash, id: memberId, totalAmount: typed(amount + gift), giveAmount: typed(gift) }
        expect((await rechargeCard(charge)).ok).toBe(true)
        charged.paid += amount
        charged.gift += gift
      } else if (action === 'refundCard') {
        const [part, back] = below(2) ? (['paid', amount] as const) : (['gift', 1 + below(9000)] as const)
        const result = await (part === 'paid'
          ? refundCard({ ...cash, memberId })
          : refundPart(shown.card, { giveAmount: typed(back), remark: '收回赠送' }))
        expect(result.ok).toBe(back <= Math.min(charged[part], onCard()))
        if (result.ok) charged[part] -= back
      } else if (action === 'delete' && flow) {
        expect((await removeFlow(flow, round)).ok).toBe(!isRefunded)
        if (!isRefunded) books.delete(flow.id)
      } else {
        const result = await saveEarlyPayment({ ...money, collectionTypeId: 1, id: flow?.id })
        const isCovered = !byCard || amount <= onCard() + (former.byCard ? former.amount : 0)
        expect(result.ok).toBe(!isRefunded && isCovered && amount <= price - total() + former.amount)
        if (result.ok) books.set(flow?.id ?? lastId(), { amount, byCard, left: amount, parts: [] })
      }

      shown = await read()
      expect(cents(shown.title.beforeArreas)).toBe(price - total())
      expect(cents(shown.card.balance)).toBe(onCard())
      const counted = shown.capitalFlows.filter((flow) => !isVoided(flow))
      expect(new Map(counted.map(({ id, received }) => [id, received]))).toEqual(
        new Map([...books].map(([id, one]) => [id, Math.abs(one.amount) / 100])),
      )
    }
  },
)
