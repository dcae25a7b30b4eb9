import { erpColumns } from '@/common/columns'
import { customerColumns } from '@/common/columns/customerColumns'
import { columnRoles, orderSources, serviceStates, stageStates, useOrderStatuses } from '@/common/order-lists'
import type { BookingKind } from '@/common/slots'
import { groupStaffFilter, staffByPost, type PostList } from '@/common/staff'
import { choicesOf, useRecord, type List } from '@/core/blocks'
import type { ColumnKeeper, HeaderFilter } from '@/core/grid'
import type { BoardRow } from '../boards/guest'
import { useGuestColumns } from '../boards/useGuestColumns'
import { useServiceNames } from '../boards/useServiceNames'
import { nameWithRole } from './dayRows'

export interface DayQuery {
  dateStr: string
  searchType: string
  searchParam: string
  todayHandle: 1 | ''
  todayBirthday: 1 | ''
  serviceStatuss: number[]
  productIds: number[]
  /** The role in which `clerkIds` are looked for. */
  clerkType?: number
  clerkIds?: number[]
  /** The staff of services. */
  photographerIds?: number[]
  isSorvaneStores?: string[]
  statuss?: number[]
}

const postLists = {
  photographer: 'photographerUsers',
  dresser: 'dresserUsers',
  guidance: 'guidanceUsers',
  beginner: 'beginnerUsers',
  selectner: 'selecterUsers',
  refiner: 'refinerUsers',
  designer: 'designerUsers',
} satisfies Record<string, PostList>

/** The same as those of the control book; here the customer service takes what has changed. */
const dayColumns: ColumnKeeper = { load: erpColumns.load, save: customerColumns.save }

const dayOnly = { formatter: ({ cellValue }: { cellValue: unknown }) => String(cellValue ?? '').slice(0, 10) }

/** The columns of the day tables, where every filter is the server's. */
export function useDayColumns(list: List<BoardRow, DayQuery>, kind: () => BookingKind) {
  const staff = useRecord(staffByPost)
  const inRole =
    (column: keyof typeof columnRoles): HeaderFilter<DayQuery>['field'] =>
    (clerkIds) => ({ clerkType: columnRoles[column], clerkIds })
  const byPost = Object.entries(postLists).map(([column, post]) => {
    const options = () => choicesOf(staff.value?.[post], 'name', 'clerkId')
    return [column, { options, searchable: true, field: inRole(column as keyof typeof postLists) }]
  })

  return useGuestColumns(kind, {
    list,
    service: dayColumns,
    kinds: {
      customerName: { formatter: ({ row }) => nameWithRole(row, 'customer') },
      spouseName: { formatter: ({ row }) => nameWithRole(row, 'spouse') },
      serviceBeginTime: dayOnly,
      serviceEndTime: dayOnly,
    },
    filters: {
      ...Object.fromEntries(byPost),
      ...Object.fromEntries(
        Object.entries(stageStates).map(([column, { options }]) => [column, { options, field: `${column}s` }]),
      ),
      clerkName: { ...groupStaffFilter(), field: inRole('clerkName') },
      orderSource: { options: orderSources.options, field: 'isSorvaneStores' },
      orderStatus: { options: useOrderStatuses(), field: 'statuss' },
      serviceStatus: { options: serviceStates.options, field: 'serviceStatuss' },
      serviceName: {
        options: useServiceNames(() => list.rows),
        searchable: true,
        field: 'productIds',
      },
      serviceClerkName: { ...groupStaffFilter({ perColumn: true }), field: 'photographerIds' },
    },
  })
}
