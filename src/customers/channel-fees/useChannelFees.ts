import { computed, h, reactive } from 'vue'
import { signedInUser } from '@/common/session'
import { useOwnStores } from '@/common/stores'
import { exportList, useAnswer, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { RowInput, useRowSaves } from '@/core/fields'
import { amountColumn, type GridColumn } from '@/core/grid'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import { moneyText } from '@/core/helpers/numbers'
import { whileBusy } from '@/core/presses'
import { can } from '@/core/session'
import { dayCountOf, exportFees, loadChannels, loadFees, saveFee, type FeeQuery, type FeeRow } from './channelFees.api'

type FeeColumn = GridColumn<FeeRow, 'total' | `day${number}`>

/** What a store spends on each channel, day by day. */
export function useChannelFees() {
  const user = signedInUser()
  const mayEdit = can('_channelFee_edit')
  const list = useList(loadFees, {
    defaults: (): FeeQuery => ({
      storeId: user.storeId,
      startTime: formatDate(period('month')[0], momentPattern),
      channelIdList: [],
    }),
  })
  const { query } = list
  const stores = useOwnStores()
  const channels = useList(() => loadChannels(query.storeId), { about: () => query.storeId })

  /** The rows as they stand in the fields, saved or not. */
  const typed = computed(() => reactive(new Map(list.rows.map(({ channelId, days }) => [channelId, [...days]]))))
  const totalOf = ({ channelId }: FeeRow) =>
    (typed.value.get(channelId) ?? []).reduce<number>((cents, fee) => cents + Math.round(Number(fee) * 100), 0) / 100

  /** A fee belongs to the store and month of its row, whatever has been chosen above since. */
  function feeField(shown: FeeQuery, row: FeeRow, index: number) {
    async function save(fee: string) {
      const result = await saveFee(shown, row.channelId, index + 1, fee)
      if (result.msg) toast[result.ok ? 'success' : 'warning'](result.msg)
      return result
    }
    const fields = typed.value.get(row.channelId)
    return h(RowInput, {
      key: shown.startTime,
      modelValue: row.days[index],
      decimals: 2,
      disabled: !mayEdit,
      'aria-label': `${row.channelName} ${index + 1}日`,
      save,
      onTyping(text) {
        if (fields && String(fields[index] ?? '') !== text) fields[index] = text
      },
      'onUpdate:modelValue': (fee) => (row.days[index] = fee ?? null),
    })
  }

  const columns = computed((): FeeColumn[] => {
    const shown = list.searched ?? query
    const count = dayCountOf(shown)
    return [
      { field: 'channelName', title: '渠道分类', minWidth: 200, fixed: 'left' },
      {
        ...amountColumn,
        field: 'total',
        title: '总计费用',
        width: 120,
        fixed: 'left',
        formatter: ({ row }) => moneyText(totalOf(row)),
      },
      ...Array.from({ length: count }, (_, index): FeeColumn => ({
        field: `day${index + 1}`,
        title: `${index + 1}日`,
        width: 76,
        align: 'center',
        fixed: index + 1 === count ? 'right' : undefined,
        cellClass: () => 'fee',
        cell: ({ row }) => feeField(shown, row, index),
      })),
    ]
  })

  const openRowDialog = useAnswer(() => import('./FeeRowsDialog.vue'))
  async function chooseRows() {
    const groups = channels.rows.filter(({ subList }) => subList?.length)
    if (await openRowDialog({ groups })) await Promise.all([list.reload(), channels.reload()])
  }

  const areRowsSaved = useRowSaves()
  const exportFile = () =>
    whileBusy(
      async () =>
        (await areRowsSaved()) && exportList({ kind: 'file', list, fileName: '费用渠道列表.xlsx', send: exportFees }),
    )

  const storeChoices = computed(() => (stores.items.length ? stores.items : [user]))
  return { list, storeChoices, channels, columns, chooseRows, exportFile }
}
