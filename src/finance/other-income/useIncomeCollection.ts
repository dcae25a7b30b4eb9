import { computed, ref } from 'vue'
import { signedInUser } from '@/common/session'
import { addressesIn } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { isAbove, isCardMethod, isPaidUp, moneyKinds, useCollection, useLedger, useSplit } from '@/payments'
import { earnerOf, followPayee, type Payee } from './incomeShares'
import { findPayer, loadIncome, saveCollection, withSubject, type Entry, type Payer } from './otherIncome.api'

const otherIncome = { collectionTypeId: 11, collectionType: '其他收入' }

/** Whoever has entered the income, unless another payee than the user was chosen. */
const whoEarns = ({ clerkId, clerkName }: Entry, form: Payee) =>
  form.payeeId === signedInUser().clerkId ? { payeeId: clerkId, payee: clerkName } : form

/** What is still to pay of another income. */
export function useIncomeCollection(orderId: number) {
  const ledger = useLedger(() => loadIncome(orderId))
  let userType: Payer['userType']

  const split = useSplit(moneyKinds.restOfIncome)
  const collection = useCollection(ledger, {
    mobile: ({ order }) => order.mobile,
    start: ({ order }) => ({
      ...otherIncome,
      received: order.arrears,
      subject: withSubject(order).subject,
      ...(!isCardMethod(order.payMethodId) && { payMethodId: order.payMethodId, payMethod: order.payMethod }),
    }),
    owed: ({ order }) => order.arrears,
    checks: [
      ['notNumber', 'warning', '请输入有效的收款金额'],
      ['zero', 'warning', '收款金额为0时不产生支付记录'],
      [(): boolean => !collection.form.payeeId, 'warning', '收款人不能为空！'],
      ['negative', 'warning', '收款金额不能低于0'],
      [
        (): boolean => collection.edited !== undefined && isAbove(collection.form.received, collection.edited.received),
        'error',
        '修改金额不能大于收款金额！',
      ],
      ['noTime', 'warning', '收款时间不能为空'],
      ['aboveOwed', 'error', '收款金额不能大于欠款金额！'],
      [(): boolean => !collection.form.subject, 'info', '请补全信息'],
      ['noMethod', 'info', '请补全信息'],
    ],
    shareRules: split.rules,
    earners: ({ order }, form) =>
      !isPaidUp(order.arrears)
        ? split
            .loadRates(form.storeId)
            .then((result) => mapData(result, () => [{ earners: split.among(earnerOf(whoEarns(order, form))) }]))
        : [{ earners: [] }],
    send: (body, income) => saveCollection(body, income, userType),
  })
  followPayee(
    collection.shares,
    () => collection.form,
    () => collection.edited,
  )

  /** Whether the payer has a member card. In doubt the method stays on offer. */
  const hasCard = ref(true)
  let isKnown = false
  ledger.onLoaded(async () => {
    const mobile = ledger.info?.order.mobile
    if (!mobile) {
      hasCard.value = false
      return
    }
    // staff who may not read the number ask for the card's
    if (isKnown || mobile.includes('*')) return
    isKnown = true
    const result = await findPayer(mobile)
    if (!result.ok) return
    hasCard.value = Boolean(result.data?.user?.id)
    userType = result.data?.userType
  })

  return {
    ledger,
    collection,
    hasCard,
    isPaid: computed(() => isPaidUp(ledger.info?.order.arrears)),
    pictures: computed({
      get: () => addressesIn(collection.form.imgUrl),
      set: (urls) => (collection.form.imgUrl = urls.join(';')),
    }),
  }
}
