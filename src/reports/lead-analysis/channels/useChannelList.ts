import { computed } from 'vue'
import { customerColumns } from '@/common/columns/customerColumns'
import type { Analysis } from '@/common/reports'
import { exportList, useAnswer, useList } from '@/core/blocks'
import { amountColumn, useGridColumns, type GridColumn } from '@/core/grid'
import type { ChannelListKind } from './channelLists'
import { exportChannels, loadChannels, type ChannelQuery, type ChannelRow, type ChannelSort } from './channels.api'

type Column = GridColumn<ChannelRow>

const amounts = ['channelFee', 'customerCost', 'validCustomerCost', 'orderCustomerCost']

/** One of the lists of the channel analysis, with its own columns and order. */
export function useChannelList(kind: ChannelListKind, analysis: Analysis<ChannelQuery>) {
  const list = useList((sort: ChannelSort) => loadChannels(kind.name, analysis.asked, sort), {
    defaults: (): ChannelSort => ({ sortBy: undefined, sortDirection: undefined }),
    about: () => analysis.searches,
  })

  const { columnType } = kind
  const stored = useGridColumns<ChannelRow, ChannelSort>({
    list,
    columnType,
    service: customerColumns,
    kinds: {
      ...Object.fromEntries(kind.sortable.map((field) => [field, { sortable: true }])),
      ...Object.fromEntries(
        amounts.map((field) => [field, { ...amountColumn, sortable: kind.sortable.includes(field) }]),
      ),
    },
    sort: (by) => ({ sortBy: by?.field, sortDirection: by && (by.order === 'desc' ? 1 : -1) }),
    last: [],
  })

  function growing({ field = '', width, minWidth }: Column) {
    const isSortable = kind.sortable.includes(field)
    const grows = kind.grows === 'sortable' ? isSortable : !isSortable && field !== 'channelName'
    return kind.grows && grows ? { width: undefined, minWidth: Number(width) || minWidth } : {}
  }
  function endAt(place: number, count: number) {
    if (place === 0) return 'left'
    return place === count - 1 ? 'right' : undefined
  }
  const columns = computed(() => ({
    ...stored,
    columns: stored.columns.map((column, place, { length }) => ({
      ...column,
      ...growing(column),
      fixed: (kind.holdsEnds && endAt(place, length)) || column.fixed,
    })),
  }))

  /** Below each column, once they are known; the first says what the line is. */
  const sums = computed(() => {
    const { reply } = list
    return (
      reply && Object.fromEntries(stored.columns.slice(1).map(({ field = '' }) => [field, reply.total?.[field] ?? 0]))
    )
  })

  const openDrawer = useAnswer(() => import('@/core/widgets/columns/ColumnDrawer.vue'))
  async function arrange() {
    if (!stored.records.length) return // never loaded: the service's are not to be emptied
    const saved = await openDrawer({
      records: stored.records,
      save: async (records) => (await customerColumns.save(columnType, records)).ok,
    })
    if (!saved) return
    stored.clearSort()
    await Promise.all([stored.reload?.(), list.reload()])
  }

  const exportFile = () =>
    analysis.save(() =>
      exportList({
        kind: 'file',
        list,
        fileName: kind.fileName,
        send: (sort) => exportChannels(kind.name, analysis.asked, sort),
      }),
    )

  return { list, columns, sums, arrange, exportFile }
}
