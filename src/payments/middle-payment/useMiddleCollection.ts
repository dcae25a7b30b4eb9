import { computed, shallowRef, watch } from 'vue'
import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import type { PickedPerson } from '@/common/staff'
import { useRowSaves } from '@/core/fields'
import { mobileOf } from '../collection/trade.api'
import { useCollection, type LineCollection } from '../collection/useCollection'
import { useLedger } from '../collection/useLedger'
import { useOrderRow } from '../collection/useOrderRow'
import type { Flow } from '../flow'
import { decimal, proposal, rounded, shareOf, type Amount } from '../money'
import { arrearsOf, isOpen, partsOf, priceOf, useTickedLines } from '../paid-lines/paidLines'
import { loadPaidLines, type PaidLine } from '../paid-lines/paidLines.api'
import { moneyKinds } from '../shares/moneyKinds'
import type { ShareGroup } from '../shares/share'
import { useSplit } from '../shares/useSplit'
import { loadMiddleTrade, middleKinds, saveMiddlePayment } from './middlePayment.api'

const inFullKind = {
  collectionTypeId: middleKinds.codes.whole,
  collectionType: middleKinds.text(middleKinds.codes.whole),
}

export function useMiddleCollection(round: RoundKey) {
  const ledger = useLedger(() => loadMiddleTrade(round))
  const order = useOrderRow(ledger, round)
  const areRowsSaved = useRowSaves()
  const lines = computed(() => ledger.info?.products ?? [])
  const { ticked, untick } = useTickedLines(() => lines.value, {
    isLocked: () => collection.saving,
    changed: payTicked,
  })
  /** A line that is free of charge is ticked only to be deleted. */
  const paid = computed(() => ticked.value.filter(isOpen))

  const { clerkId, clerkName, departmentId } = signedInUser()
  const user: PickedPerson[] = [{ clerkId, name: clerkName }]
  const chosenSellers = shallowRef(user)
  const split = useSplit(moneyKinds.middle)
  /** The first of them earns. */
  const sellerInFull = () =>
    split.among(
      chosenSellers.value.slice(0, 1).map((seller) => ({
        clerkId: seller.clerkId,
        clerkName: seller.name.split(',')[0]!,
        // the path of somebody who was picked begins with their store
        departmentId: seller.clerkId === clerkId ? departmentId : seller.storeId,
      })),
    )

  /** Lines that were ticked before keep their shares, also where nobody earns. */
  function earners() {
    const parts = partsOf(arrearsOf(paid.value), paid.value)
    return paid.value.map(({ id, productName, productNum, productPrice, received }, place) => {
      const former = collection.shares.groups.find(({ line }) => line?.id === id)?.rows
      const line = { id, productName, productNum, productPrice, received }
      return { name: productName, line, amount: parts[place], earners: former ?? sellerInFull() }
    })
  }

  /** Here `amount` is the person's; the `achievementAmount` of a new payment is their share of the line's whole price. */
  const sentLine = (group: ShareGroup<PaidLine>, isNew: boolean) => ({
    ...group.line!,
    tradeId: undefined,
    achievements: collection.shares.sent(group).map((share) => ({
      ...share,
      amount: share.result,
      achievementAmount: isNew ? rounded(shareOf(priceOf(group.line!), share.rate)) : share.result,
    })),
  })

  /** The lines that the form is about, in a correction too. */
  const groups = computed(() => collection.shares.groups.filter(({ line }) => line))

  const collection: LineCollection<PaidLine> = useCollection(ledger, {
    mobile: ({ title }) => mobileOf(title),
    start() {
      untick()
      chosenSellers.value = user
      return inFullKind
    },
    about: () => paid.value.map(({ id }) => id),
    owed() {
      const ids = groups.value.map(({ line }) => line!.id)
      return ids.length ? arrearsOf(lines.value.filter(({ id }) => ids.includes(id))) : undefined
    },
    holdsAmount: true,
    async prepare() {
      const before = arrearsOf(paid.value)
      const areSaved = await areRowsSaved()
      follow(before)
      return areSaved
    },
    checks: [
      [() => !collection.edited && decimal(collection.form.received).isZero(), 'warning', '请选择产品'],
      ['noMethod', 'warning', '请选择支付方式！'],
      [() => !chosenSellers.value.length, 'warning', '请选择销售人员！'],
      [() => !collection.form.payee, 'warning', '请选择收款人！'],
      ['zero', 'warning', '请选择产品！'],
      [() => !groups.value.length, 'warning', '请选择产品！'],
      ['noTime', 'warning', '收款时间不能为空'],
      ['aboveOwed', 'error', '收款金额不能大于欠款金额！'],
    ],
    shareRules: split.rules,
    earners,
    storedEarners: ({ id, received }) => loadPaidLines({ flowId: id }, received),
    send: (body, { title, tradeId }, edited) =>
      saveMiddlePayment({
        ...body,
        ...round,
        achievements: [],
        tradeId,
        customerId: title.customerId,
        salesId: chosenSellers.value[0]!.clerkId,
        sales: chosenSellers.value.map(({ name }) => name).join(','),
        orderServices: groups.value.map((group) => sentLine(group, !edited)),
      }),
  })

  /** Who sells, when and how stays as it was chosen, as far as it fits what is paid now. */
  function payTicked(isFirst: boolean) {
    if (collection.edited) {
      collection.begin()
      chosenSellers.value = user
    }
    if (paid.value.length > 1 || !collection.form.collectionTypeId) Object.assign(collection.form, inFullKind)
    // not emptied: shares that were typed would follow it
    if (!isFirst) collection.form.received = proposal(collection.form.received)
    collection.propose(paid.value.length ? arrearsOf(paid.value) : '')
    void collection.loadShares()
  }
  /** Another price or number of a line asks for another amount, unless the user has typed one. */
  function follow(before: Amount) {
    const now = arrearsOf(paid.value)
    if (collection.edited || decimal(now).eq(decimal(before))) return
    if (decimal(collection.form.received).eq(decimal(before))) collection.form.received = proposal(now)
    void collection.loadShares()
  }
  watch(
    () => arrearsOf(paid.value),
    (_, before) => collection.saving || follow(before),
  )

  return {
    ledger,
    order,
    collection,
    ticked,
    paidCount: computed(() => groups.value.length),
    /** Choosing them gives all lines to the first. */
    sellers: computed({
      get: () => chosenSellers.value,
      set(people) {
        chosenSellers.value = people
        if (people.length) collection.shares.set(groups.value.map((group) => ({ ...group, earners: sellerInFull() })))
      },
    }),
    /** The form has become this flow's correction. */
    onEdit({ saleId, saleName }: Flow) {
      untick()
      chosenSellers.value = saleId ? [{ clerkId: saleId, name: saleName ?? '' }] : []
    },
  }
}
