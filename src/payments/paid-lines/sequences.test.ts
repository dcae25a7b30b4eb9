import { expect, test } from 'vitest'
import type { CallResult } from '@/core/request'
import { cardMethodId } from '@facts/codes'
import { openOrderWithLines } from '@test/payments'
import { randomNumbers } from '@test/randomNumbers'
import { blankCollection } from '../collection/collection'
import { loadTradeInfo, removeMiddleFlow } from '../collection/trade.api'
import { loadMiddleTrade, removeLines, saveLine, saveMiddlePayment } from '../middle-payment/middlePayment.api'
import {
  convertDeposit,
  removeServicePayment,
  returnDeposit,
  saveDeposit,
  saveServicePayment,
  type Deposit,
  type ServiceProduct,
} from '../service-payment/servicePayment.api'
import type { ServiceLine } from './paidLines.api'

const cents = (amount: unknown) => Math.round(Number(amount) * 100)
const total = (amounts: number[]) => amounts.reduce((sum, amount) => sum + amount, 0)
const onCard = 110_000

function dataOf<Data>(result: CallResult<Data>) {
  if (!result.ok) throw new Error('the books could not be read')
  return result.data
}

/** Money that pays a line, or a deposit. */
interface Entry {
  amount: number
  byCard: boolean
  lineId?: number
  /** The deposit that it was before. */
  deposit?: [id: number, entry: Entry]
}

// The test keeps books of its own, in cents, and says beforehand what the service must accept.
test.each([
  ['shooting', 1],
  ['shooting', 2],
  ['service', 3],
  ['service', 4],
] as const)(
  'every cent stays on its line through random payments, changes and deposits (%s, %i)',
  async (kind, seed) => {
    const below = randomNumbers(seed)
    const pick = <One>(some: readonly One[]) => some[below(some.length || 1)]
    const studio = openOrderWithLines(kind, { a: 999.99, b: 600.1, c: 300, d: 1500 })
    const { orderId, customerId, cards, lineIds, user } = studio
    const isMiddle = kind === 'shooting'
    const key = { orderId, growNum: 1, tradeId: 0 }
    const startingPrices = [99_999, 60_010, 30_000, 150_000]
    const prices = new Map(lineIds.map((id, place) => [id, startingPrices[place]!]))
    const books = new Map<number, Entry>()
    const sum = (counts: (entry: Entry) => boolean) =>
      total([...books.values()].filter(counts).map((one) => one.amount))
    const paidOn = (id: number) => sum(({ lineId }) => lineId === id)

    async function read() {
      if (isMiddle) return { ...dataOf(await loadMiddleTrade(key)), tradeInfo: [] }
      const trade = dataOf(await loadTradeInfo<Deposit, ServiceProduct>('service', key))
      return { ...trade, products: trade.serviceInfos! }
    }
    const bodyOf = ({ amount, byCard }: Entry) => ({
      ...blankCollection(),
      orderId,
      customerId,
      collectionTypeId: isMiddle ? 20 : 1,
      received: amount / 100,
      achievements: [],
      ...(byCard ? { payMethodId: cardMethodId, memberId: cards[1]!.id } : { payMethodId: '1001' }),
    })

    let shown = await read()
    for (let step = 0; step < 60; step++) {
      const line = pick<ServiceLine>(shown.products)!
      const fresh = { amount: 1 + below(45_000), byCard: below(2) === 1, lineId: line.id }
      const flow = pick(shown.capitalFlows.filter(({ id }) => books.get(id)!.lineId))
      const deposit = pick(shown.tradeInfo)

      /** Sends an entry, which may take the place of another. */
      async function book(entry: Entry, send: () => Promise<CallResult<unknown>>, formerId = 0) {
        const others = [...books].filter(([id]) => id !== formerId).map(([, one]) => one)
        const after = (counts: (one: Entry) => boolean) =>
          total([...others, entry].filter(counts).map((one) => one.amount))
        const fitsLine = !entry.lineId || after(({ lineId }) => lineId === entry.lineId) <= prices.get(entry.lineId)!
        const lastId = studio.lastId()
        const result = await send()
        const former = books.get(formerId)
        const keepsDeposit = !former?.deposit || (entry.amount === former.amount && entry.byCard === former.byCard)
        expect(result.ok).toBe(keepsDeposit && fitsLine && after(({ byCard }) => byCard) <= onCard)
        if (!result.ok) return
        books.delete(formerId)
        books.set(studio.lastId() > lastId ? studio.lastId() : formerId, entry)
      }
      const paymentOf = (entry: Entry) => ({ ...bodyOf(entry), orderServices: [{ ...line, achievements: [] }] })
      const save = (id?: number) =>
        isMiddle
          ? saveMiddlePayment({ ...paymentOf(fresh), ...key, id, salesId: user.clerkId, sales: '' })
          : saveServicePayment({ ...paymentOf(fresh), id })

      const actions = {
        pay: () => book(fresh, save),
        correct: () => flow && book(fresh, () => save(flow.id), flow.id),
        async remove() {
          if (!flow) return
          expect((await (isMiddle ? removeMiddleFlow(flow, key) : removeServicePayment(flow))).ok).toBe(true)
          const { deposit: before } = books.get(flow.id)!
          books.delete(flow.id)
          if (before) books.set(...before)
        },
        async reprice() {
          const productNum = 1 + below(3)
          const { ok } = await saveLine(key, { ...line, productPrice: fresh.amount / 100, productNum })
          expect(ok).toBe(!paidOn(line.id))
          if (ok) prices.set(line.id, fresh.amount * productNum)
        },
        async drop() {
          if (prices.size < 3) return
          expect((await removeLines(key, [line])).ok).toBe(!paidOn(line.id))
          if (!paidOn(line.id)) prices.delete(line.id)
        },
        hold: () => book({ ...fresh, lineId: undefined }, () => saveDeposit(bodyOf(fresh))),
        async convert() {
          if (!deposit) return
          const held = books.get(deposit.id)!
          const entry: Entry = { ...held, lineId: line.id, deposit: [deposit.id, held] }
          await book(entry, () => convertDeposit(deposit, paymentOf(entry)), deposit.id)
          if (!books.has(deposit.id)) expect((await returnDeposit(deposit)).ok).toBe(false)
        },
        async giveBack() {
          if (!deposit) return
          expect((await returnDeposit(deposit)).ok).toBe(true)
          const entry = { ...books.get(deposit.id)!, lineId: line.id }
          expect((await convertDeposit(deposit, paymentOf(entry))).ok).toBe(false)
          books.delete(deposit.id)
        },
      }
      const own = isMiddle ? (['reprice', 'drop'] as const) : (['hold', 'hold', 'convert', 'giveBack'] as const)
      await actions[pick(['pay', 'pay', 'correct', 'remove', ...own] as const)!]()

      shown = await read()
      expect(shown.products.map(({ id, received, arrears }) => [id, cents(received), cents(arrears)])).toEqual(
        [...prices].map(([id, price]) => [id, paidOn(id), price - paidOn(id)]),
      )
      const { centerArreas, beforeArreas } = shown.title
      expect(cents(isMiddle ? centerArreas : beforeArreas)).toBe(
        total([...prices.values()]) - sum((one) => !!one.lineId),
      )
      expect(cents(studio.balance().deposit)).toBe(sum(({ lineId }) => !lineId))
      expect(cents(studio.spentOnCards()[1])).toBe(sum(({ byCard }) => byCard))
      expect(new Map(shown.capitalFlows.map(({ id, received }) => [id, cents(received)]))).toEqual(
        new Map([...books].map(([id, { amount }]) => [id, amount])),
      )
    }
  },
)
