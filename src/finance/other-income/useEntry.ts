import { ref, watch } from 'vue'
import { useClockTime } from '@/common/serverNow'
import { signedInUser } from '@/common/session'
import { useFormDialog, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { omit } from '@/core/helpers/omit'
import { required } from '@/core/helpers/texts'
import { mapData, notSent } from '@/core/request'
import { isAbove, isPassed, less, readPaymentSettings, useCardPayment } from '@/payments'
import { blankEntry, formOf, labels, subjectText, type EntryForm } from './entryForm'
import { entryKinds, type EntryKind } from './entryKinds'
import { loadExpense, loadLatestExpenses, saveEntry, type Entry } from './otherIncome.api'
import { useEntryShares } from './useEntryShares'
import { usePayer } from './usePayer'

type Saved = Awaited<ReturnType<typeof saveEntry>>

/** Entering money of one kind; expenses can be corrected here, too. */
export function useEntry(kind: EntryKind, saved: () => unknown) {
  const isIncome = kind === 'income'
  const card = useCardPayment(() => dialog.form.mobile)

  const storeId = ref<number>()
  /** Whatever the page searches for: an expense whose answer got lost is found here, and corrected. Incomes can't be. */
  const latest = useList(() => loadLatestExpenses(storeId.value!), {
    about: () => storeId.value,
    when: () => !isIncome && storeId.value,
  })

  /** The expense that is being saved, as it is now. */
  let lastRead: Entry | undefined
  const dialog = useFormDialog<EntryForm, Entry, number | null | undefined>({
    blank: blankEntry,
    fromRow: formOf,
    async read(row) {
      const found = await loadExpense(row)
      lastRead = found.ok ? found.data : undefined
      return mapData(found, (expense) => expense && formOf(expense))
    },
    labels,
    texts: { subject: subjectText },
    together: { storeId: ['subStoreId', 'subStoreName', 'subject', 'payMethodId', 'payMethod'] },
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
    check: (_, row) => (row ? undefined : stampTime()),
    async save(form, row): Promise<Saved> {
      if (row) {
        if (!isPassed(lastRead ?? row)) return send(form, row)
        toast.warning('这笔支出刚刚已审核，不能再修改')
        return notSent
      }
      if (isIncome && isAbove(form.received, form.receivables)) {
        toast.error('实收金额不能大于应付金额')
        return notSent
      }
      if (!isIncome) return send(form)
      await payer.known()
      const { customerId, userType, payMethodId, payMethod } = dialog.form
      if (!payMethodId) toast.warning('请选择支付方式')
      if (!payMethodId || !(await card.isReady(payMethodId))) return notSent
      await earners.ready()
      return send({ ...form, customerId, userType, payMethodId, payMethod })
    },
    okText: (row) => (row ? '修改成功' : undefined),
    list: isIncome ? undefined : latest,
    saved,
  })
  const stampTime = useClockTime((): { paymentTime: string } => dialog.form, 'paymentTime')
  watch(
    () => (dialog.visible ? dialog.form.storeId : undefined),
    (id) => (storeId.value = id),
  )

  const earners = useEntryShares(() => dialog.form)
  const payer = usePayer(() => dialog.form, card)

  function send({ pictures, ...form }: EntryForm, row?: Entry) {
    return saveEntry({
      // what this form doesn't show goes back as it came, but for the audit, which may be of another mind by now
      ...(row && omit(row, 'auditStatus')),
      ...form,
      ...entryKinds[kind].sent,
      status: row?.status ?? entryKinds[kind].sent.status,
      id: row?.id,
      clerkId: (row ?? signedInUser()).clerkId,
      payment: form.payMethod,
      Withdrawer: isIncome ? undefined : form.customerName,
      imgUrl: pictures.join(';'),
      arrears: less(form.receivables, form.received),
      ...(isIncome && { memberId: card.memberIdFor(form.payMethodId), achievements: earners.sent() }),
    })
  }

  watch(
    () => dialog.visible,
    (isOpen) => {
      if (!isOpen) return
      card.reset()
      payer.reset()
      if (!isIncome) return
      void readPaymentSettings()
      void earners.load()
    },
  )

  // after the field has shown what was typed, or it wouldn't notice that the amount was put back
  watch(
    () => dialog.form.received,
    (received) => {
      const { receivables } = dialog.form
      if (isIncome && receivables !== '' && isAbove(received, receivables)) dialog.form.received = receivables
      earners.shares.follow(dialog.form.received)
    },
    { flush: 'post' },
  )

  return {
    kind,
    dialog,
    shares: earners.shares,
    card,
    hasCard: payer.hasCard,
    checkPayer: payer.check,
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
      if (isIncome) void earners.load()
    },
  }
}
export type EntryState = ReturnType<typeof useEntry>
