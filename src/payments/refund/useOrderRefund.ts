import { computed, ref, watch } from 'vue'
import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { useStoreName } from '@/common/stores'
import { runDelete, useList, type Loss } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { moneyText } from '@/core/helpers/numbers'
import { mapData } from '@/core/request'
import { useCardPayment } from '../card-payment/useCardPayment'
import { useLedger } from '../collection/useLedger'
import type { Flow } from '../flow'
import { decimal, isAbove, less } from '../money'
import { isCardMethod } from '../pay-methods/payMethods.api'
import { moneyKinds } from '../shares/moneyKinds'
import {
  deleteRefundedOrder,
  loadOwed,
  loadRefunds,
  loadRefundStores,
  refundKinds,
  saveRefund,
  type RefundableItem,
  type RefundKind,
  type RefundOutcome,
} from './refund.api'
import { useRefund } from './useRefund'

export interface RefundedOrder extends RoundKey {
  customerId: number
  customerMobile: string
  serviceType?: number
}

/** The refunds of one round of an order, which is offered to be deleted after the last one, unless `keepsOrder`. */
export function useOrderRefund(
  order: RefundedOrder,
  firstKind: RefundKind,
  { keepsOrder, deleted }: { keepsOrder: () => boolean; deleted: () => void },
) {
  const { orderId, growNum, customerId } = order
  const ledger = useLedger(() => loadRefunds(order))
  const kind = ref(firstKind)

  // the money goes back in the store that took it; where several did, in the user's
  const takers = useList(() => loadRefundStores(order, kind.value), { about: () => kind.value })
  const nameOf = useStoreName()
  const user = signedInUser()
  const store = computed(() => {
    const [taker, another] = takers.rows
    if (!taker || another) return { id: user.storeId, storeName: user.storeName }
    return { id: taker.id, storeName: taker.storeName ?? nameOf(taker.id) }
  })

  async function knowsStore() {
    if (takers.loading || takers.failed) await takers.reload()
    if (takers.failed) toast.warning('退款门店加载失败，请稍后重试')
    return !takers.failed
  }

  const isOfKind = ({ collectionTypeId }: { collectionTypeId?: number | string }) =>
    String(collectionTypeId) === refundKinds[kind.value].code
  const refundableOf = (of: RefundKind) => ledger.info?.[`${refundKinds[of].field}Refundable`] ?? 0

  /** What the money goes back for: empty for all that the stage holds. */
  const itemId = ref<number | ''>('')
  /** The chosen one stays when nothing is left of it: what was typed isn't meant for the others. */
  const items = computed<RefundableItem[]>((before) => {
    const listed = (ledger.info?.items ?? []).filter(isOfKind)
    const chosen = before?.filter(isOfKind).find(({ id }) => id === itemId.value)
    const isGone = chosen && listed.every(({ id }) => id !== chosen.id)
    return isGone ? [...listed, { ...chosen, refundable: 0, memberReceived: 0 }] : listed
  })
  const item = computed(() => items.value.find(({ id }) => id === itemId.value))
  const refundable = computed(() => item.value?.refundable ?? refundableOf(kind.value))
  const byCard = computed(
    () => item.value?.memberReceived ?? ledger.info?.[`${refundKinds[kind.value].field}MemberReceived`] ?? 0,
  )
  const mostBy = (payMethodId: string) => less(refundable.value, isCardMethod(payMethodId) ? 0 : byCard.value)
  ledger.onLoaded((isRestart) => {
    if (isRestart) itemId.value = ''
  })

  const card = useCardPayment(() => order.customerMobile)

  async function offerDeletion(outcome: RefundOutcome | null) {
    if (!outcome?.isRefundAll || outcome.isStart || keepsOrder()) return
    await runDelete({
      ask: `订单已全部退款, 是否删除订单${outcome.isPhotoArrange ? '并清空摄控' : ''}?`,
      send: () => deleteRefundedOrder(orderId),
      okText: true,
      after: deleted,
    })
  }

  const refund = useRefund(ledger, {
    card,
    storeId: () => store.value.id,
    prepare: knowsStore,
    about: () => [kind.value, itemId.value],
    most: mostBy,
    holdsAmount: true,
    // of several things that were paid, the service can't tell which one a part is for
    check: (): string | undefined =>
      items.value.length > 1 && !item.value && isAbove(mostBy(form.payMethodId), form.received)
        ? '请选择退款的项目'
        : undefined,
    shareRules: moneyKinds.orderRefund,
    earners: () => ledger.info?.earners?.filter(isOfKind),
    pictureSeparator: ';',
    send: (body) =>
      saveRefund({
        ...body,
        orderId,
        growNum,
        customerId,
        collectionTypeId: refundKinds[kind.value].code,
        collectionType: refundKinds[kind.value].text,
        tradeId: item.value?.id,
        memberId: card.memberIdFor(body.payMethodId),
        cardNumber: isCardMethod(body.payMethodId) ? card.card?.cardNumber : undefined,
      }),
    refunded: offerDeletion,
  })
  const { form } = refund

  watch(kind, () => {
    itemId.value = ''
    refund.shareAnew()
  })
  // another store has other methods
  watch([kind, () => store.value.id], () => {
    Object.assign(form, { payMethodId: '', payMethod: '' })
    card.forget()
  })

  /** Void, a refund counts as paid again: that may have been paid anew meanwhile. */
  const lossWith = async ({ status, received }: Flow): Loss =>
    mapData(await loadOwed(order, String(status)), (owed) => {
      const isTooMuch = owed !== undefined && isAbove(decimal(received).abs().toFixed(), owed)
      return isTooMuch && `该阶段目前只欠款 ${moneyText(owed)} 元，作废后已收金额将超过应收金额。`
    })

  return { ledger, refund, kind, items, itemId, store, refundableOf, refundable, byCard, lossWith }
}
