import { expect, test } from 'vitest'
import { cardMethodId } from '../../facts/codes'
import { flowStatus } from '../../facts/money'
import { serviceKinds } from '../../facts/orders'
import { askStudio } from '../../test/askStudio'
import { randomNumbers } from '../../test/randomNumbers'
import { addRound } from '../common/orders/openOrder'
import { orderRow } from '../common/orders/orderRow'
import { blankOrderService, keyOf } from '../common/orders/records'
import { balanceOf, cardBalance, orderBalance } from '../common/payments/balances'
import { orderFlowKinds, signOf } from '../common/payments/records'
import { cents, sumOf, yuan } from '../kernel/money'

const seeds = Number(process.env.SEEDS) || 6
const steps = Number(process.env.STEPS) || 70
const users = [1, 2, 4]
const cash = '1001'
const pay = 'post /erpApi/sorvane/guest/payment'
const stageCalls = {
  early: { pay: 'beforePayment', remove: 'delBeforeFlow', refundStatus: flowStatus.earlyRefund },
  middle: { pay: 'center/payment', remove: 'deleteCenterFlow', refundStatus: flowStatus.middleRefund },
  late: { pay: 'afterPayment', remove: 'delAfterFlow', refundStatus: flowStatus.lateRefund },
}

/** What money is for. */
interface Item {
  id: number
  stage: 'early' | 'middle' | 'late'
  growNum: number
  due: number
}
/** A payment, or a deposit that is held. `card` is 0 for cash. */
interface Paid {
  item?: Item
  amount: number
  left: number
  card: number
  deposit?: { id: number; entry: Paid }
}
interface Refund {
  stage: Item['stage']
  growNum: number
  amount: number
  card: number
  parts: { from: Paid; amount: number }[]
}

function openBooks(kind: 'shooting' | 'service', seed: number) {
  const { ask, records } = askStudio()
  const { collection } = records
  const { roleIds } = collection('clerks').find(users[0])!
  for (const id of users) collection('clerks').patch(id, { roleIds, storeId: 1, status: 1 })
  const cards = collection('memberCards').where({ storeId: 1 }).slice(0, 2)
  const { customerId } = cards[0]!
  const order = collection('orders').where({ customerId })[0]!
  const isService = kind === 'service'
  for (const name of ['flows', 'addOnSales', 'orderServices'] as const)
    collection(name).removeWhere({ orderId: order.id })
  for (const { id } of cards) {
    collection('flows').removeWhere({ memberId: id })
    const recharge = { memberId: id, customerId, storeId: 1, payMethodId: cash, orderId: 0, growNum: 1 }
    collection('flows').insert({
      ...collection('flows').all()[0]!,
      ...recharge,
      id: undefined,
      tradeId: 0,
      status: flowStatus.recharge,
      received: 900,
      totalAmount: 900,
      giveAmount: 0,
      cancelStatus: 0,
      auditStatus: 0,
      closedTime: '',
      orderServices: [],
      returned: undefined,
    })
  }
  collection('orders').patch(order.id, {
    seryPrice: 2000.5,
    discountAmount: 0,
    serviceType: isService ? serviceKinds.service : order.serviceType,
  })
  if (!isService) {
    const missing = 3 - collection('rounds').where({ orderId: order.id }).length
    for (let growNum = 4 - missing; growNum <= 3; growNum++) addRound(records, order, growNum)
  }
  const line = (growNum: number, productPrice: number): Item => {
    const fields = { ...blankOrderService, orderId: order.id, growNum, productId: 1, productPrice }
    const { id } = collection('orderServices').insert({ ...fields, moneyAffiliation: isService ? 1 : 2 })
    return { id, stage: isService ? 'early' : 'middle', growNum, due: cents(productPrice) }
  }
  const package_: Item = { id: 0, stage: 'early', growNum: 1, due: 200_050 }
  const items = isService
    ? [line(1, 700), line(1, 300.1), line(1, 999.99)]
    : [package_, line(1, 200), line(2, 150.5), line(2, 80)]

  return { ask, records, cards, customerId, order, isService, items, below: randomNumbers(seed * 7919) }
}

/**
 * Three users work at one order at once. The test keeps books of its own, in cents, and says of each request whether the
 * service must accept it, after those that came before.
 */
test.each(Array.from({ length: seeds }, (_, place) => [place % 3 ? 'shooting' : 'service', place + 1] as const))(
  'money goes back to where it came from, whatever is done in whatever order (%s, %i)',
  async (kind, seed) => {
    const { ask, records, cards, customerId, order, isService, items, below } = openBooks(kind, seed)
    const { collection } = records
    const orderId = order.id
    const pick = <One>(some: Iterable<One>): One | undefined => {
      const list = [...some]
      return list[below(list.length || 1)]
    }
    const paid = new Map<number, Paid>()
    const refunds = new Map<number, Refund>()
    const charged = new Map(cards.map(({ id }) => [id, 90_000]))
    const gone = { rounds: new Set<number>(), cards: new Set<number>() }
    const growNums = isService ? [1] : [1, 2, 3]

    const lives = ({ stage, growNum }: Pick<Item, 'stage' | 'growNum'>) =>
      stage === 'early' ? gone.rounds.size < growNums.length : !gone.rounds.has(growNum)
    const heldFor = (item: Item) => sumOf([...paid.values()], (one) => (one.item === item ? one.left : 0))
    const open = (item: Item) => (items.includes(item) ? item.due - heldFor(item) : -1)
    const spent = (card: number) =>
      sumOf([...paid.values()], (one) => (one.card === card ? one.amount : 0)) -
      sumOf([...refunds.values()], (one) => (one.card === card ? one.amount : 0))
    const onCard = (card: number) => charged.get(card)! - spent(card)
    const covers = (card: number, amount: number, former?: Paid) =>
      !card ||
      (amount <= onCard(card) + (former?.card === card ? former.amount : 0) &&
        (!gone.cards.has(card) || former?.card === card))
    const revive = () => gone.cards.forEach((card) => onCard(card) && gone.cards.delete(card))
    /** What came onto a card as money: there, or given back to it from elsewhere. */
    const partsOn = (card: number, from: (payer: number) => boolean) =>
      sumOf(
        [...refunds.values()].filter((one) => one.card === card).flatMap(({ parts }) => parts),
        (part) => (from(part.from.card) ? part.amount : 0),
      )
    const paidInto = (card: number) => charged.get(card)! + partsOn(card, (payer) => !payer)
    const payable = (card: number) => {
      const other = cards.find(({ id }) => id !== card)!.id
      return (
        paidInto(card) +
        Math.min(
          partsOn(card, (payer) => payer === other),
          paidInto(other),
        )
      )
    }
    const isUntouched = (one: Paid | undefined) => one?.left === one?.amount

    /** What a refund must take: what was paid alike first, then the newest. */
    function sources({ stage, growNum, card }: Refund, item?: Item) {
      const likeness = (one: Paid) => (card ? Number(one.card > 0) + Number(one.card === card) : 0)
      return [...paid.values()]
        .filter((one) => one.item?.stage === stage && (stage === 'early' || one.item.growNum === growNum))
        .filter((one) => one.left && (!item || one.item === item) && (card || !one.card))
        .toReversed()
        .toSorted((one, other) => likeness(other) - likeness(one))
    }

    const method = (card: number) => (card ? { payMethodId: cardMethodId, memberId: card } : { payMethodId: cash })
    const money = (amount: number, card: number) => ({
      orderId,
      customerId,
      storeId: 1,
      received: yuan(amount),
      achievements: [],
      ...method(card),
    })
    const bodyFor = (item: Item, entry: Paid, id?: number) => ({
      ...money(entry.amount, entry.card),
      id,
      growNum: item.growNum,
      salesId: users[0],
      tradeId: item.id,
      collectionTypeId: item.stage === 'middle' ? 20 : 1,
      orderServices: [{ id: item.id, achievements: [] }],
    })
    const pathFor = ({ stage }: Item) => `${pay}/${isService ? 'servicePayProduct' : stageCalls[stage].pay}`

    interface Step {
      request: [string, object?]
      fits: () => boolean
      done: (answer: unknown) => void
    }
    function removalOf({ id, stage }: Item): Step['request'] {
      if (isService) return [`${pay}/deleteProductTrade`, { id }]
      return stage === 'late' ? [`${pay}/delAddPick`, { id }] : [`${pay}/delete/orderService`, { ids: [id] }]
    }
    const anyCard = () => (below(3) ? 0 : pick(cards)!.id)
    const seen = new Set<number>()
    /** The answer to a refund doesn't tell its id. */
    function firstNew(status: number) {
      const { id } = collection('flows')
        .where({ orderId, status })
        .find((flow) => !seen.has(flow.id))!
      seen.add(id)
      return id
    }

    const actions = {
      pay(): Step {
        const item = pick(items)!
        const amount = below(4) ? 1 + below(40_000) : Math.max(1, open(item))
        const entry: Paid = { item, amount, left: amount, card: anyCard() }
        return {
          request: [pathFor(item), bodyFor(item, entry)],
          fits: () => lives(item) && amount <= open(item) && covers(entry.card, amount),
          done: (id) => paid.set(Number(id), { ...entry }),
        }
      },
      correct(): Step | undefined {
        const [id, former] = pick([...paid].filter(([, one]) => one.item)) ?? []
        if (!id || !former?.item) return undefined
        const { item } = former
        const isSame = former.deposit && below(2)
        const amount = isSame ? former.amount : 1 + below(40_000)
        const entry = { ...former, amount, left: amount, card: isSame ? former.card : anyCard() }
        const stays = () => !former.deposit || (amount === former.amount && entry.card === former.card)
        return {
          request: [`${pathFor(item)}Edit`, bodyFor(item, entry, id)],
          fits: () =>
            paid.has(id) &&
            isUntouched(paid.get(id)) &&
            lives(item) &&
            stays() &&
            amount <= open(item) + paid.get(id)!.amount &&
            covers(entry.card, amount, paid.get(id)),
          done: () => paid.set(id, { ...entry }),
        }
      },
      remove(): Step | undefined {
        const [id, former] = pick([...paid].filter(([, one]) => one.item)) ?? []
        if (!id || !former?.item) return undefined
        const path = isService ? 'deleteServicePay' : stageCalls[former.item.stage].remove
        return {
          request: [`${pay}/${path}`, { id }],
          fits: () => paid.has(id) && isUntouched(paid.get(id)),
          done() {
            paid.delete(id)
            if (former.deposit) paid.set(former.deposit.id, former.deposit.entry)
          },
        }
      },
      refund(): Step {
        const item = pick(items)!
        const { stage, growNum } = item
        const refund: Refund = { stage, growNum, amount: 1 + below(30_000), card: anyCard(), parts: [] }
        const named = item.id && below(2) ? item : undefined
        const inAll = () => sumOf(sources(refund, named), ({ left }) => left)
        if (!below(3)) refund.amount = inAll() || 1
        const status = stageCalls[stage].refundStatus
        return {
          request: [
            `${pay}/refundOperation`,
            { ...money(refund.amount, refund.card), growNum, collectionTypeId: status, tradeId: named?.id },
          ],
          fits: () => lives(refund) && refund.amount <= inAll(),
          done() {
            let rest = refund.amount
            const parts: Refund['parts'] = []
            for (const from of sources(refund, named)) {
              const amount = Math.min(rest, from.left)
              if (amount) parts.push({ from, amount })
              from.left -= amount
              rest -= amount
            }
            refunds.set(firstNew(status), { ...refund, parts })
          },
        }
      },
      voidRefund(): Step | undefined {
        const [id, refund] = pick(refunds) ?? []
        if (!id || !refund) return undefined
        const back = (item: Item) => sumOf(refund.parts, (part) => (part.from.item === item ? part.amount : 0))
        return {
          request: [`get /erpApi/sorvane/guest/payment/refund/cancel/${id}`],
          fits: () =>
            refunds.has(id) &&
            lives(refund) &&
            refund.parts.every(({ from }) => back(from.item!) <= open(from.item!)) &&
            (!refund.card || refund.amount <= onCard(refund.card)),
          done() {
            for (const { from, amount } of refund.parts) from.left += amount
            refunds.delete(id)
          },
        }
      },
      sell(): Step | undefined {
        if (isService) return undefined
        const growNum = pick(growNums)!
        const due = 1000 + below(50_000)
        const sale = { receivables: yuan(due), payeeClerks: [{ clerkId: users[0] }] }
        return {
          request: ['post /erpApi/sorvane/selectedFilm/addPickOrderTrade', { orderId, growNum, ...sale }],
          fits: () => !gone.rounds.has(growNum),
          done: (id) => items.push({ id: Number(id), stage: 'late', growNum, due }),
        }
      },
      drop(): Step | undefined {
        const item = isService ? items[2] : pick(items.filter(({ id }) => id))
        if (!item) return undefined
        return {
          request: removalOf(item),
          fits: () => items.includes(item) && lives(item) && !heldFor(item),
          done: () => items.splice(items.indexOf(item), 1),
        }
      },
      chargeBack(): Step | undefined {
        if (isService) return undefined
        const growNum = pick(growNums)!
        return {
          request: [
            'post /erpApi/sorvane/erpOrder/chargeBackOrder',
            { orderId, growNum, keptAmount: balanceOf(records, orderId, 1).early.received },
          ],
          fits: () =>
            !gone.rounds.has(growNum) &&
            !items.some((item) => item.stage !== 'early' && item.growNum === growNum && heldFor(item)),
          done: () => gone.rounds.add(growNum),
        }
      },
      restore(): Step | undefined {
        const growNum = pick(gone.rounds)
        if (!growNum) return undefined
        const { id } = collection('rounds').where({ orderId, growNum })[0]!
        return {
          request: ['post /erpApi/sorvane/erpOrder/recoverDeleteOrder', { id }],
          fits: () => gone.rounds.has(growNum),
          done: () => gone.rounds.delete(growNum),
        }
      },
      hold(): Step | undefined {
        if (!isService) return undefined
        const amount = 1 + below(30_000)
        const entry: Paid = { amount, left: amount, card: anyCard() }
        return {
          request: [`${pay}/depositPayment`, money(amount, entry.card)],
          fits: () => covers(entry.card, amount),
          done: (id) => paid.set(Number(id), { ...entry }),
        }
      },
      convert(): Step | undefined {
        const [id, entry] = pick([...paid].filter(([, one]) => !one.item)) ?? []
        const item = pick(items)!
        if (!id || !entry) return undefined
        return {
          request: [`${pay}/depositToBefore`, { ...bodyFor(item, entry), tradeId: id }],
          fits: () => paid.get(id) === entry && items.includes(item) && entry.amount <= open(item),
          done(payment) {
            paid.delete(id)
            paid.set(Number(payment), { ...entry, item, deposit: { id, entry } })
          },
        }
      },
      giveBack(): Step | undefined {
        const [id, entry] = pick([...paid].filter(([, one]) => !one.item)) ?? []
        if (!id) return undefined
        return {
          request: [`${pay}/backDeposit`, { id }],
          fits: () => paid.get(id) === entry,
          done: () => paid.delete(id),
        }
      },
      dropCard(): Step {
        const { id } = pick(cards)!
        return {
          request: [`delete /erpApi/sorvane/membership/del/${id}`],
          fits: () => !gone.cards.has(id) && !onCard(id),
          done: () => gone.cards.add(id),
        }
      },
      emptyCard(): Step {
        const { id } = pick(cards)!
        const amount = below(2) ? onCard(id) || 1 : 1 + below(50_000)
        return {
          request: ['post /erpApi/sorvane/membership/payMomey', { ...money(amount, 0), orderId: 0, memberId: id }],
          fits: () => !gone.cards.has(id) && amount <= Math.min(onCard(id), payable(id)),
          done: () => charged.set(id, charged.get(id)! - amount),
        }
      },
    }

    async function take(...wanted: (Step | undefined)[]) {
      // the studio answers in this order: a body takes a moment to read
      const batch = wanted
        .filter((one) => one !== undefined)
        .toSorted((one, other) => one.request.length - other.request.length)
      const answers = await Promise.all(batch.map(({ request }, place) => ask(users[place]!, ...request)))
      for (const [place, { request, fits, done }] of batch.entries()) {
        const { code, msg, data } = answers[place]!
        expect([code === 1, request, msg]).toEqual([fits(), request, msg])
        if (code === 1) done(data)
        revive()
      }
      check()
    }

    function check() {
      const living = growNums.filter((growNum) => !gone.rounds.has(growNum))
      const counted = items.filter(({ stage, growNum }) => stage === 'early' || living.includes(growNum))
      const total = orderBalance(records, orderId, living)
      const held = sumOf(counted, heldFor)
      expect([total.received, total.arrears, total.due].map(cents)).toEqual([
        held,
        sumOf(counted, ({ due }) => due) - held,
        sumOf(counted, ({ due }) => due),
      ])
      const early = items.filter(({ stage }) => stage === 'early')
      for (const growNum of living) {
        const row = orderRow(records, collection('rounds').where(keyOf({ orderId, growNum }))[0]!)
        expect(cents(row.beforeArrears)).toBe(sumOf(early, open))
        expect(row.afterArrears).toBeGreaterThanOrEqual(0)
      }
      // no more leaves the till than came into it
      for (const stage of ['early', 'middle', 'late']) {
        const flows = collection('flows')
          .where({ orderId, cancelStatus: 0 })
          .filter((flow) => orderFlowKinds[flow.status]?.stage === stage && flow.payMethodId === cash)
        expect(sumOf(flows, (flow) => signOf(flow) * cents(flow.received))).toBeGreaterThanOrEqual(0)
      }
      for (const { id } of cards) {
        expect(cents(cardBalance(records, id).balance)).toBe(onCard(id))
        expect(collection('memberCards').find(id)!.isDel).toBe(Number(gone.cards.has(id)))
      }
      const deposits = [...paid.values()].filter(({ item }) => !item)
      expect(cents(balanceOf(records, orderId, 1).deposit)).toBe(sumOf(deposits, ({ amount }) => amount))
    }

    const names = Object.keys(actions) as (keyof typeof actions)[]
    const usual = [...names, 'pay', 'pay', 'pay', 'correct', 'refund', 'refund', 'voidRefund', 'remove'] as const
    for (let step = 0; step < steps; step++) {
      const next = () => actions[pick(usual)!]()
      const first = next()
      // now and then all three press the same button
      await (below(4) ? take(first, ...(below(2) ? [next(), next()] : [])) : take(first, first, first))
    }

    // the order can still be brought to zero
    while (gone.rounds.size) await take(actions.restore())
    for (const [id, { item }] of paid) if (!item) expect((await ask(1, `${pay}/backDeposit`, { id })).code).toBe(1)
    for (const growNum of growNums) {
      for (const stage of ['early', 'middle', 'late'] as const) {
        const { received, byCard } = balanceOf(records, orderId, growNum)[stage]
        const parts = [
          [cents(received) - cents(byCard), 0],
          [cents(byCard), cards[0]!.id],
        ] as const
        for (const [amount, card] of parts) {
          if (!amount) continue
          collection('memberCards').patch(cards[0]!.id, { isDel: 0 })
          const refund = { ...money(amount, card), growNum, collectionTypeId: stageCalls[stage].refundStatus }
          expect((await ask(1, `${pay}/refundOperation`, refund)).msg).toBe('退款成功')
        }
      }
    }
    expect(orderBalance(records, orderId, growNums).received).toBe(0)
    for (const { id, stage } of items) {
      if (stage === 'late') expect((await ask(1, `${pay}/delAddPick`, { id })).msg).toBe('删除成功')
    }
    expect((await ask(1, `delete /erpApi/sorvane/erpOrder/del/${orderId}/3`)).msg).toBeTruthy()
  },
)
