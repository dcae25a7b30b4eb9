import { ref, watch } from 'vue'
import { auditStates } from '@/common/money'
import { signedInUser } from '@/common/session'
import { groupStaffFilter } from '@/common/staff'
import {
  asSeen,
  choicesOf,
  exportList,
  lossOfAll,
  runAction,
  useAnswer,
  useList,
  usePagedList,
  type Loss,
} from '@/core/blocks'
import { amountColumn, tagColumn, useGridColumns, type HeaderFilter, type RowAction } from '@/core/grid'
import { moneyText } from '@/core/helpers/numbers'
import { alreadyDone } from '@/core/request'
import { isInBooks, isPassed, isVoided, loadPayMethods, readPaymentSettings } from '@/payments'
import { useVoucher } from '@/printing'
import { entryKinds, type EntryKind } from './entryKinds'
import {
  blankQuery,
  exportEntries,
  loadEntries,
  loadIncome,
  removeEntry,
  type Entry,
  type EntryQuery,
} from './otherIncome.api'
import { useEntry } from './useEntry'

/** An income is deleted with all its payments: none that a colleague has taken unseen. */
const moneyIn = ({ received, refundAmount, auditStatus }: Entry) => [received, refundAmount, auditStatus]

/** An income goes with all its payments, and a refund needs the one that it gave back: what stands against it is told. */
async function whatKeeps(kind: EntryKind, entry: Entry): Loss {
  const income = kind === 'income' ? await loadIncome(entry.id) : alreadyDone
  const flows = (income.ok && income.data?.capitalFlows.filter((flow) => !isVoided(flow))) || []
  const { mayDeleteAudited } = await readPaymentSettings()
  const isKept = [entry, ...flows].some((flow) => isInBooks(flow, mayDeleteAudited))
  const reason = Number(entry.refundAmount) > 0 ? '该记录已有退款，不能删除' : isKept && '该记录已审核，不能删除'
  return lossOfAll([income], reason)
}

/** The two lists of money beside the orders, and what is done with their rows. */
export function useOtherIncome() {
  const kind = ref<EntryKind>('income')
  const list = usePagedList({
    load: (query: EntryQuery & { pageNumber: number; pageSize: number }) => loadEntries(kind.value, query),
    defaults: blankQuery,
    about: () => kind.value,
  })

  const entries = { income: useEntry('income', list.reload), expense: useEntry('expense', list.reload) }
  const openVoucher = useVoucher()
  const collect = useAnswer(() => import('./IncomeCollection.vue'))
  const refund = useAnswer(() => import('./IncomeRefund.vue'))

  const print: RowAction<Entry> = {
    text: '打印凭证',
    run: ({ id, serialNumber, otherOrderNum }) =>
      openVoucher({ kind: 'otherIncome', ids: [id], otherOrderNum: otherOrderNum ?? serialNumber }),
  }
  const remove: RowAction<Entry> = {
    text: '删除',
    right: 'otherexpenses_otherdelet',
    isDanger: true,
    run(row) {
      const shown = kind.value
      return runAction({
        rule: () => whatKeeps(shown, row),
        ask: '确认删除该条记录?',
        declinedText: '已取消',
        send: asSeen(list, [row], moneyIn, () => removeEntry(shown, row.id)),
        okText: true,
        after: list.reload,
      })
    },
  }
  /** Money may have moved, however the dialog was closed. */
  const thenReload = (open: (row: Entry) => Promise<unknown>) => async (row: Entry) => {
    await open(row)
    await list.reload()
  }
  const actions: Record<EntryKind, RowAction<Entry>[]> = {
    income: [
      print,
      { text: '收款', right: 'otherexpenses_beforePay', run: thenReload(({ id: orderId }) => collect({ orderId })) },
      {
        text: '退款',
        right: 'otherexpenses_otherexpenses:refund',
        isDanger: true,
        run: thenReload((order) => refund({ order })),
      },
      remove,
    ],
    expense: [
      print,
      {
        text: '修改',
        right: 'otherexpenses_Edit',
        shown: (row) => !isPassed(row),
        run: (row) => entries.expense.dialog.edit(row),
      },
      { ...remove, id: 'otherdelet' },
    ],
  }

  const staff: HeaderFilter<EntryQuery> = { ...groupStaffFilter(), field: 'payeeIds' }
  const methods = useList(() => loadPayMethods(signedInUser().storeId))
  const columns = useGridColumns<Entry, EntryQuery>({
    list,
    columnType: () => entryKinds[kind.value].columnType,
    kinds: {
      receivables: amountColumn,
      received: amountColumn,
      arrears: amountColumn,
      refundAmount: {
        ...amountColumn,
        formatter: ({ cellValue }) => (Number(cellValue) > 0 ? `-${moneyText(cellValue)}` : moneyText(cellValue)),
      },
      auditStatus: tagColumn(auditStates),
      paymentTime: { sortable: true },
    },
    filters: () => ({
      clerkName: staff,
      payee: staff,
      payMethod: { options: choicesOf(methods.rows, 'value', 'id'), field: 'payMethodIds' },
    }),
  })

  // the other tab begins anew; only the size of the pages is the user's own
  watch(
    kind,
    () => {
      Object.assign(list.query, blankQuery())
      void list.changePage(1)
    },
    { flush: 'sync' },
  )

  return {
    kind,
    list,
    columns,
    actions,
    entries,
    download: () =>
      exportList({
        kind: 'address',
        list,
        send: (query, page) => exportEntries(kind.value, { ...query, ...page }),
        okText: true,
      }),
  }
}
