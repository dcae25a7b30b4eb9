import { ref, watch } from 'vue'
import { readServerClock, serverNow } from '@/common/serverNow'
import { useFormDialog, useLatest, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { addressesIn, required } from '@/core/helpers/texts'
import { mapData, notSent } from '@/core/request'
import { signedInUser } from '@/core/session'
import {
  isAbove,
  isSplit,
  less,
  readPaymentSettings,
  shareOf,
  useCardPayment,
  useShares,
  type SplitRates,
  type Subject,
} from '@/payments'
import { entryKinds, type EntryKind } from './entryKinds'
import { earnersBy, followPayee, incomeShareRules, loadIncomeRates } from './incomeShares'
import { findPayer, loadExpense, loadLatestExpenses, saveEntry, withSubject, type Entry } from './otherIncome.api'

function blankEntry() {
  const { storeId, clerkId, clerkName } = signedInUser()
  return {
    storeId,
    subStoreId: '' as number | '',
    subStoreName: '',
    subject: null as Subject | null,
    mobile: '',
    /** The payer; of an expense, who takes the money. */
    customerId: '' as number | '',
    customerName: '',
    userType: '' as number | string,
    payeeId: clerkId as number | '',
    payee: clerkName,
    receivables: '' as number | string,
    received: '' as number | string,
    payMethodId: '',
    payMethod: '',
    paymentTime: formatDate(serverNow(), momentPattern),
    remark: '',
    pictures: [] as string[],
  }
}
type EntryForm = ReturnType<typeof blankEntry>

function formOf(entry: Entry): EntryForm {
  const blank: EntryForm = { ...blankEntry(), payeeId: '', payee: '' }
  // nobody and nothing has the id 0 or none
  const known = Object.entries(blank).map(([field, empty]) => [field, entry[field as keyof Entry] || empty])
  const form = Object.fromEntries(known) as EntryForm
  return { ...form, subject: withSubject(entry).subject, pictures: addressesIn(entry.imgUrl) }
}

const labels = {
  storeId: '录入门店',
  subStoreId: '所属门店',
  subStoreName: '',
  subject: '科目',
  customerId: '',
  customerName: '取款人',
  payeeId: '',
  payee: '收款人',
  received: '支出金额',
  payMethodId: '',
  payMethod: '支付方式',
  paymentTime: '日期',
  remark: '备注',
  pictures: '图片',
}
const subjectText = (subject: Subject | null) => subject?.categoryName3 || subject?.categoryName2

/** Entering money of one kind; expenses can be corrected here, too. */
export function useEntry(kind: EntryKind, saved: () => unknown) {
  const isIncome = kind === 'income'
  void readServerClock()
  let rates: SplitRates | undefined
  const shares = useShares({
    ...incomeShareRules,
    added: () => (isSplit(rates) ? { percentage: rates.masterRate, isMaster: 0 } : { percentage: 100 }),
  })
  const card = useCardPayment(() => dialog.form.mobile)
  /** Whether the payer has a member card. In doubt the method stays on offer. */
  const hasCard = ref(true)

  const storeId = ref<number>()
  /** Whatever the page searches for: an expense whose answer got lost is found here, and corrected. Incomes can't be. */
  const latest = useList(() => loadLatestExpenses(storeId.value!), {
    about: () => storeId.value,
    when: () => !isIncome && storeId.value,
  })

  const dialog = useFormDialog<EntryForm, Entry, number>({
    blank: blankEntry,
    fromRow: formOf,
    read: async (row) => mapData(await loadExpense(row), (expense) => expense && formOf(expense)),
    labels,
    texts: { subject: subjectText },
    rules: {
      storeId: required('请选择录入门店', 'change'),
      subject: required('请选择科目表', 'change'),
      payee: required('请输入收款人', 'change'),
      mobile: required('请输入付款人电话'),
      customerName: required(isIncome ? '请输入付款人' : '请输入取款人', 'change'),
      receivables: required('请输入应收金额'),
      ...(!isIncome && { received: required('请输入支出金额') }),
      payMethodId: required('请选择支付方式', 'change'),
      paymentTime: required('请选择日期', 'change'),
    },
    async save(form, row) {
      if (row) return send(form, row)
      if (isIncome && isAbove(form.received, form.receivables)) {
        toast.error('实收金额不能大于应付金额')
        return notSent
      }
      if (!isIncome) return send(form)
      if (!(await card.isReady(form.payMethodId))) return notSent
      if (!(await sharesLoad) && !hasShares()) await loadShares()
      return send(form)
    },
    okText: (row) => (row ? '修改成功' : undefined),
    list: isIncome ? undefined : latest,
    saved,
  })
  watch(
    () => (dialog.visible ? dialog.form.storeId : undefined),
    (id) => (storeId.value = id),
  )

  /** Each share tells of all of them, in plain numbers. */
  function sentShares() {
    const sent = shares.sent()
    const parts = sent.map(({ clerkName, money, percentage }) => `${clerkName}:${shareOf(money, percentage)}`)
    return sent.map((share) => ({ ...share, achievementInfo: parts.join(';') }))
  }

  const send = ({ pictures, ...form }: EntryForm, row?: Entry) =>
    saveEntry({
      ...form,
      ...entryKinds[kind].sent,
      id: row?.id,
      clerkId: (row ?? signedInUser()).clerkId,
      imgUrl: pictures.join(';'),
      arrears: less(form.receivables, form.received),
      ...(isIncome && { memberId: card.memberIdFor(form.payMethodId), achievements: sentShares() }),
    })

  const latestRates = useLatest()
  const hasShares = () => shares.groups.some((group) => group.rows.length > 0)
  /** False while nobody is known to earn because the load has failed. */
  let sharesLoad = Promise.resolve(true)
  async function takeShares() {
    shares.set([{ earners: [] }])
    const result = await latestRates(loadIncomeRates(dialog.form.storeId))
    if (!result?.ok) return result === undefined
    rates = result.data
    const { payeeId, payee, received } = dialog.form
    if (!hasShares()) shares.set([{ earners: earnersBy(rates, payeeId, payee) }], received)
    return true
  }
  const loadShares = () => (sharesLoad = takeShares())
  followPayee(shares, {
    get payeeId() {
      return dialog.form.payeeId
    },
    get payee() {
      return dialog.form.payee
    },
  })

  watch(
    () => dialog.visible,
    (isOpen) => {
      if (!isOpen) return
      card.reset()
      hasCard.value = true
      if (!isIncome) return
      void readPaymentSettings()
      void loadShares()
    },
  )

  // after the field has shown what was typed, or it wouldn't notice that the amount was put back
  watch(
    () => dialog.form.received,
    (received) => {
      const { receivables } = dialog.form
      if (isIncome && receivables !== '' && isAbove(received, receivables)) dialog.form.received = receivables
      shares.follow(dialog.form.received)
    },
    { flush: 'post' },
  )

  const latestPayer = useLatest()
  /** Who pays, and whether a card can. */
  async function checkPayer() {
    const { form } = dialog
    Object.assign(form, { customerId: '', userType: '' })
    if (!form.mobile) return
    const result = await latestPayer(findPayer(form.mobile))
    if (!result?.ok || form !== dialog.form) return
    const { user, userType } = result.data ?? {}
    Object.assign(form, { customerId: user?.customerId ?? '', userType: userType ?? '' })
    hasCard.value = Boolean(user?.id)
    if (!hasCard.value && card.memberIdFor(form.payMethodId)) Object.assign(form, { payMethodId: '', payMethod: '' })
  }

  return {
    kind,
    dialog,
    shares,
    card,
    hasCard,
    checkPayer,
    /** Another store has subjects, methods and rates of its own. */
    changeStore(storeId: number) {
      Object.assign(dialog.form, {
        storeId,
        subStoreId: '',
        subStoreName: '',
        subject: null,
        payMethodId: '',
        payMethod: '',
      })
      if (isIncome) void loadShares()
    },
  }
}
export type EntryState = ReturnType<typeof useEntry>
