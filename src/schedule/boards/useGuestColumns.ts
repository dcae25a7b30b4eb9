import { computed } from 'vue'
import { amountFields, stageStates } from '@/common/order-lists'
import { bookingKinds, type BookingKind } from '@/common/slots'
import { tagColumn, useGridColumns, type ColumnKeeper, type CustomColumn, type GridColumn } from '@/core/grid'
import { useFixedColumns } from '@/core/grid/useFixedColumns'
import { isGuest, type BoardRow } from './guest'
import { guestText, timeColumns, type GuestField } from './guestText'
import { stateMark, stateTitles } from './rowMarks'

type Column = GridColumn<BoardRow>
type Options<Query extends object> = Parameters<typeof useGridColumns<BoardRow, Query>>[0]

/** Keeps each kind's columns once they are loaded: the user goes from kind to kind all day. */
function keeping(service: ColumnKeeper): ColumnKeeper {
  const kept = new Map<unknown, CustomColumn[] | null>()
  return {
    async load(type) {
      if (kept.has(type))
        return { ok: true, data: kept.get(type)!, msg: '' } as Awaited<ReturnType<typeof service.load>>
      const result = await service.load(type)
      if (result.ok) kept.set(type, result.data)
      return result
    },
    save(type, records) {
      kept.delete(type)
      return service.save(type, records)
    },
  }
}

/** What tells a guest of each kind, where the user's own columns can't be had. */
const usualTitles: Record<BookingKind, Partial<Record<GuestField, string>>> = {
  homeVisit: { photographerStatus: '拍摄状态', photographer: '摄影师', address: '上门地址' },
  shooting: { photographerStatus: '拍摄状态', photographer: '摄影师', scenicName: '景点' },
  selection: { selectStatus: '选片状态', selectner: '选片师' },
  fineLook: { lookRefinerStatus: '精修看版状态', lookRefiner: '精修看版师' },
  designLook: { lookDesignerStatus: '设计看版状态', lookDesigner: '设计看版师' },
  pickup: { bookingPickUp: '预约取件时间', takedName: '取件师' },
  service: { serviceBeginTime: '服务开始时间', serviceName: '服务内容', serviceStatus: '服务状态' },
}

const selectionTag = tagColumn(stageStates.selectStatus).cell

/**
 * The columns of a kind's list: its time, then the user's own, written by `guestText` unless `kinds` has a `formatter`.
 * The other options are those of `useGridColumns`.
 */
export function useGuestColumns<Query extends object>(
  kind: () => BookingKind,
  { service, ...options }: Options<Query> & { service: ColumnKeeper },
) {
  const arranged = useGridColumns<BoardRow, Query>({
    columnType: () => bookingKinds[kind()].columnType,
    service: keeping(service),
    usual: () => ({ customerName: '客户姓名', customerMobile: '客户电话', ...usualTitles[kind()], orderNum: '订单号' }),
    ...options,
  })
  const fixedCount = useFixedColumns()

  function written(column: Column): Column {
    const { field, title = '' } = column
    if (!field) return column
    return {
      formatter: ({ row }) => guestText(field, row, kind()),
      ...column,
      sortable: column.fixed !== 'right',
      ...((amountFields as readonly string[]).includes(field) && { align: 'right' }),
      ...(field === 'selectStatus' && {
        cell: (cell) => (isGuest(cell.row) && !cell.row.isNotFirst ? selectionTag(cell) : ''),
      }),
      ...(kind() === 'shooting' && stateTitles.includes(title) && { cellClass: stateMark }),
    }
  }

  const columns = computed(() => {
    const time = timeColumns[kind()]
    const own = arranged.columns.filter(({ field }) => !time || field !== time.field)
    return [...(time ? [{ ...time, width: 226 }] : []), ...own].map((column: Column, place) =>
      written(place <= fixedCount.value && !column.fixed ? { ...column, fixed: 'left' } : column),
    )
  })

  const { headers, reload, resize, arrange, clearFilters } = arranged
  return {
    headers: headers!,
    reload,
    resize,
    arrange,
    clearFilters,
    get columns() {
      return columns.value
    },
    get records() {
      return arranged.records
    },
    get failed() {
      return arranged.failed
    },
  }
}
