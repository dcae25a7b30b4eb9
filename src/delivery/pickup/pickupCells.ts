import {
  finishedLookCell,
  orderCells,
  stageState,
  withSorting,
  productionStates,
  type OrderRow,
} from '@/common/order-lists'
import { bookingText } from '@/common/slots'
import type { ColumnKinds } from '@/core/grid'

const sortable =
  `bookingPickUp predictSendedTime sendedTime sendedTime2 predictBackTime backTime predictPostTime postTime
  predictReceiveTime receiveTime takedTime takedTime2`.split(/\s+/)

/** How both tabs show the columns of the order. */
export const pickupCells: ColumnKinds<OrderRow> = withSorting<OrderRow>(
  {
    ...orderCells,
    photographerStartDate: {
      formatter: ({ row }) => bookingText(row.photographerStartDate, row.photographerEndDate),
    },
    beginnerStatus: {
      formatter: ({ row }) => productionStates.beginnerStatus.text(row.beginnerStatus || stageState.waiting),
    },
    lookDesignerStatus: finishedLookCell,
  },
  sortable,
)
