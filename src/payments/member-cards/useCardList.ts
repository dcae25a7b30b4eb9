import { ref } from 'vue'
import { readServerClock } from '@/common/serverNow'
import { useSheetImport } from '@/common/sheet-import'
import { exportList, useAnswer, usePagedList, useShown } from '@/core/blocks'
import { amountColumn, useGridColumns, type RowAction } from '@/core/grid'
import { today } from '@/core/helpers/dates'
import { limits } from '@facts/limits'
import { openersOf, type MemberCard } from './card'
import { importCards, templatePath } from './cardImport.api'
import { blankCardQuery, columnType, loadAllCards, loadCard, loadCards } from './cards.api'
import { useOpenCard, useRechargeCard } from './dialogs'
import { isUsedUp, removeCard } from './removeCard'

const sortedAmount = { ...amountColumn, sortable: true }

export function useCardList() {
  const list = usePagedList({ load: loadCards, defaults: blankCardQuery })
  useShown()
  void readServerClock() // charges begin with the time in them
  const columns = useGridColumns<MemberCard, ReturnType<typeof blankCardQuery>, 'actions' | 'clerkName'>({
    list,
    columnType,
    kinds: {
      consumpAmount: sortedAmount,
      balance: sortedAmount,
      giveAmount: sortedAmount,
      arrears: sortedAmount,
      totalAmount: sortedAmount,
      received: amountColumn,
      clerkName: { formatter: ({ row }) => openersOf(row) },
    },
  })

  const isExporting = ref(false)
  async function exportCards() {
    isExporting.value = true
    await exportList({
      kind: 'rows',
      fileName: `会员列表_${today()}.xlsx`,
      list,
      most: limits.exportedCards,
      send: (query, page) => loadAllCards({ ...query, ...page }),
      columns: [...columns.columns],
      cells: { clerkName: openersOf },
    }).finally(() => (isExporting.value = false))
  }

  const importSheet = useSheetImport()
  const openCard = useOpenCard()
  const rechargeCard = useRechargeCard()
  const openDetails = useAnswer(() => import('./details/CardDetails.vue'))
  const openEditor = useAnswer(() => import('./CardEditor.vue'))
  const openRefund = useAnswer(() => import('./refund/CardRefund.vue'))
  /** Money may have moved, however the dialog was closed. */
  const thenReload = (closed: Promise<unknown>) => closed.then(() => list.reload())

  const show = (card: MemberCard) => openDetails({ card, onChanged: list.reload })
  const actions: RowAction<MemberCard>[] = [
    { text: '详情', run: show },
    { text: '编辑', run: async (card) => (await openEditor({ card, load: loadCard })) && list.reload() },
    {
      text: '充值',
      right: 'memberList_dealCustomer_recharge',
      isDanger: true,
      run: (card) => rechargeCard({ card }, list.reload),
    },
    {
      text: '退款',
      right: 'memberList_dealCustomer_refund',
      isDanger: true,
      run: (card) => thenReload(openRefund({ card })),
    },
    {
      text: '删除',
      right: 'memberList_dealCustomer_delete',
      isDanger: true,
      shown: isUsedUp,
      run: (card) => removeCard(list, card),
    },
  ]

  return {
    list,
    columns,
    show,
    actions,
    isExporting,
    exportCards,
    open: () => thenReload(openCard()),
    importFile: () =>
      importSheet({
        title: '导入会员',
        hint: '请按模板填写，每行一张会员卡；已有会员卡的手机号不会重复开卡。',
        templatePath,
        importFile: importCards,
        onImported: list.refresh,
      }),
  }
}
