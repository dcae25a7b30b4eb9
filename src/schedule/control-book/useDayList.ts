import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { cloudStates } from '@/common/image-server'
import { links } from '@/common/links'
import {
  columnRoles,
  lookStates,
  orderSources,
  serviceStates,
  stageStates,
  useOrderStatuses,
} from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import type { BookingKind } from '@/common/slots'
import { groupStaffFilter } from '@/common/staff'
import { mayHoldMore, useList, type List } from '@/core/blocks'
import type { Choice, Chosen, ColumnFilter, GridColumn, GridHeaders } from '@/core/grid'
import { loadServiceTypes } from '@/orders'
import { isGuest, isPlace, serviceState, type BoardRow } from '../boards/guest'
import type { GuestField } from '../boards/guestText'
import { useGuestColumns } from '../boards/useGuestColumns'
import { useSeen } from '../boards/useSeen'
import { useServiceNames } from '../boards/useServiceNames'
import { boardColumns, type GuestQuery } from './controlBook.api'

const asChoice = (text: string) => ({ label: text, value: text })

/** The day list as the grid shows it. Stage states and services are searched on the server; the rest narrows the loaded rows. */
export function useDayList(guests: List<BoardRow, GuestQuery>, kind: () => BookingKind) {
  const serviceNames = useServiceNames(() => guests.rows)
  const stateTexts = Object.values(serviceState)
  const arranged = useGuestColumns(kind, {
    list: guests,
    service: boardColumns,
    filters: {
      ...Object.fromEntries(
        Object.entries(stageStates).map(([column, { options }]) => [column, { options, field: `${column}s` }]),
      ),
      orderSource: { options: orderSources.options, field: 'isSorvaneStores' },
      serviceStatus: {
        options: serviceStates.options.map(({ value }): Choice => ({ value, label: stateTexts[value]! })),
        field: 'serviceStatuss',
      },
      serviceName: { options: serviceNames, searchable: true, field: 'productIds' },
    },
  })

  const statuses = useOrderStatuses()
  const byName = groupStaffFilter({ byName: true, perColumn: true })
  const inPage: Partial<Record<string, ColumnFilter>> = {
    ...Object.fromEntries(
      [...Object.keys(columnRoles), 'guidanceAssistant', 'developer', 'serviceClerkName'].map((name) => [name, byName]),
    ),
    orderStatus: { options: () => statuses().map(({ label }) => asChoice(label)) },
    lookRefinerStatus: { options: lookStates.options },
    lookDesignerStatus: { options: lookStates.options },
    pushYunStatus: { options: cloudStates.options },
    photoSchemeStatus: { options: ['未确版', '已确版', '被驳回'].map(asChoice) },
  }
  const chosen = shallowRef<Record<string, Chosen>>({})

  /** Rows may bear the number of their service type alone. */
  const isUnnamed = ({ serviceTypeId, serviceTypeName }: BoardRow) => Boolean(serviceTypeId && !serviceTypeName)
  const types = useList(() => loadServiceTypes(signedInUser().storeId), { when: () => guests.rows.some(isUnnamed) })
  function named(row: BoardRow) {
    const type = isUnnamed(row) && types.rows.find(({ serviceId }) => serviceId === Number(row.serviceTypeId))
    return type ? { ...row, serviceTypeName: type.serviceName } : row
  }
  const serviceTypes = useSeen(() => guests.rows.map(named), 'serviceTypeName', 'serviceTypeId')
  const serviceTypeIds = ref<number[]>([])

  /** What these filters leave of loaded rows. */
  function narrowed(loaded: readonly BoardRow[]) {
    // a cell may name several staff
    const passes = (row: BoardRow) =>
      Object.entries(chosen.value).every(([column, wanted]) => {
        const own = String(row[column as GuestField] ?? '').split(',')
        return !wanted.length || wanted.some((value) => own.includes(String(value)))
      })
    const found = loaded.filter(passes)
    const ticked = serviceTypeIds.value
    return ticked.length
      ? ticked.flatMap((id) => found.filter(({ serviceTypeId }) => Number(serviceTypeId) === id))
      : found
  }
  const rows = computed(() => narrowed(guests.rows))

  const headers: GridHeaders = reactive({
    chosen: computed(() => ({ ...arranged.headers.chosen, ...chosen.value })),
    filter(column: string, values: Chosen) {
      if (inPage[column]) chosen.value = { ...chosen.value, [column]: values }
      else arranged.headers.filter(column, values)
    },
  })

  const columns = computed(() => {
    const all = arranged.columns
      .filter(({ field }) => field !== 'remark')
      .map((column) => ({ ...column, filter: column.filter ?? inPage[column.field ?? ''] }))
    const remark: GridColumn<BoardRow> = { field: 'remark', title: '备注', width: 180, fixed: 'right' }
    // before the numbers
    return (all as GridColumn<BoardRow>[]).toSpliced(-1, 0, remark)
  })

  function clearFilters(columnsMeant = Object.keys(inPage)) {
    for (const column of columnsMeant) inPage[column]?.forget?.(links.scheduleBoard, column)
    chosen.value = Object.fromEntries(Object.entries(chosen.value).filter(([column]) => !columnsMeant.includes(column)))
  }

  /** Takes all filters away but those of the search fields; nothing is loaded. */
  function clear() {
    clearFilters()
    arranged.clearFilters()
    serviceTypeIds.value = []
  }
  clearFilters() // what the staff filters have kept of the last visit
  // on other days the same staff may have nobody, and the list would look free
  watch(
    () => guests.searched && [guests.searched.startDate, guests.searched.endDate, guests.searched.queryText].join(),
    () => clearFilters(),
  )
  // nobody could see or undo the filter of a column that was hidden
  watch(columns, (shown) =>
    clearFilters(Object.keys(chosen.value).filter((name) => shown.every(({ field }) => field !== name))),
  )

  return reactive({
    rows,
    narrowed,
    view: computed(() => JSON.stringify([guests.searched, chosen.value, serviceTypeIds.value])),
    loading: computed(() => guests.loading),
    failed: computed(() => guests.failed),
    searched: computed(() => guests.searched ?? guests.query),
    reload: guests.reload,
    refresh: guests.refresh,
    /** For the grid. */
    source: {
      columns,
      headers,
      failed: computed(() => arranged.failed),
      reload: arranged.reload,
      resize: arranged.resize,
    },
    /** What the service finds, which knows nothing of the filters in the page. */
    found: computed(() => ({
      total: guests.rows.filter(isGuest).length,
      mayExport() {
        const titles = Object.fromEntries(columns.value.map(({ field, title = '' }) => [field, title]))
        const filters = { ...chosen.value, serviceTypeIds: serviceTypeIds.value }
        return mayHoldMore(filters, { ...titles, serviceTypeIds: '服务类型' })
      },
    })),
    /** The user's columns as the server keeps them. */
    records: computed(() => arranged.records),
    serviceTypes,
    serviceTypeIds,
    booked: computed(() => rows.value.filter((row) => !isPlace(row)).length),
    unplaced: computed(() => rows.value.filter(({ isUseSchedule }) => isUseSchedule === 0).length),
    clear,
  })
}
