import { computed, reactive, shallowRef, watch } from 'vue'
import {
  dayCell,
  handOver,
  loadServiceOrders,
  minuteCell,
  orderCells,
  serviceStates,
  useSearchFilters,
  withSorting,
  type ServiceOrderRow,
} from '@/common/order-lists'
import { usePagedList } from '@/core/blocks'
import { useGridColumns, type Chosen, type ColumnKinds, type ColumnSource } from '@/core/grid'
import { blankServiceQuery, columnTypes } from './orderList.api'

const kinds: ColumnKinds<ServiceOrderRow> = {
  ...withSorting(orderCells, ['clerkName']),
  serviceBeginTime: minuteCell,
  serviceEndTime: minuteCell,
  clothingBorrowDate: dayCell,
  clothingDressDate: dayCell,
  clothingReturnDate: dayCell,
}

export function useServiceOrders(when: () => boolean) {
  const list = usePagedList({
    load: (query: object) => loadServiceOrders<ServiceOrderRow>({ ...query, columnType: columnTypes.service }),
    defaults: blankServiceQuery,
    keptOnReset: ['storeIds'],
    when,
  })
  const usualFilters = useSearchFilters()
  const columns = useGridColumns({
    list,
    columnType: columnTypes.service,
    kinds,
    filters: {
      ...usualFilters,
      orderSource: { ...usualFilters.orderSource, field: (codes) => ({ isSorvaneStores: codes.map(Number) }) },
      serviceStatus: { options: serviceStates.options, field: 'serviceStatuss' },
    },
  })

  // The service searches by products, and not by their names: that heading narrows the page that is shown.
  const chosenNames = shallowRef<Chosen>([])
  watch(
    () => list.view,
    () => (chosenNames.value = []),
  )
  const names = () => [...new Set(list.rows.flatMap(({ serviceName }) => serviceName || []))]
  const nameFilter = { options: () => names().map((name) => ({ label: name, value: name })) }
  const isChosen = ({ serviceName }: ServiceOrderRow) =>
    !chosenNames.value.length || chosenNames.value.some((name) => serviceName?.includes(name as string))

  const headers = columns.headers!
  const shownColumns: ColumnSource<ServiceOrderRow> = reactive({
    columns: computed(() =>
      columns.columns.map((column) => (column.field === 'serviceName' ? { ...column, filter: nameFilter } : column)),
    ),
    failed: computed(() => columns.failed),
    reload: columns.reload,
    resize: columns.resize,
    headers: {
      chosen: computed(() => ({ ...headers.chosen, serviceName: chosenNames.value })),
      sorting: computed(() => headers.sorting),
      sort: headers.sort,
      filter(column: string, chosen: Chosen) {
        if (column === 'serviceName') chosenNames.value = chosen
        else headers.filter(column, chosen)
      },
    },
  })

  return {
    list,
    columns,
    shownColumns,
    shownList: computed(() => ({ ...list, rows: list.rows.filter(isChosen) })),
    search() {
      handOver(list.query.queryParams, 'service')
      return list.search()
    },
    reset() {
      chosenNames.value = []
      return list.reset()
    },
  }
}
