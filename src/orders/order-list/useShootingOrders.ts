import {
  businessTypes,
  finishedLookCell,
  orderCells,
  serviceKinds,
  useOrderList,
  withSorting,
  type OrderRow,
} from '@/common/order-lists'
import { choicesOf, useOptions } from '@/core/blocks'
import type { ColumnKinds } from '@/core/grid'
import { columnTypes, ownSearch, type OwnSearch } from './orderList.api'

const alwaysSortable = `orderNum arrears seryName seryLabel seryPrice openOrderTime customerMobile spouseMobile address
  relaName clerkName developer createrName photographer photographerDate photographerUploadDate originalPhotoNum dresser
  beginner beginnerPlanDate beginnerStatus beginnerUploadDate selectner selectDate selectStatus selectPlanDate
  selectFinishDate refiner refinerPlanDate refinerUploadDate designer designerPlanDate designerUploadDate designerCount
  rongCount rongUploader duibiCount duibiUploader paibanCount paibanUploader predictSendedTime sendedTime sendedTime2
  predictBackTime backTime predictPostTime postTime predictReceiveTime receiveTime bookingPickUp takedTime takedTime2
  takedName`.split(/\s+/)

const cells: ColumnKinds<OrderRow> = {
  ...orderCells,
  clothNum: { cellStyle: () => ({ color: 'var(--action)' }) },
  lookDesignerStatus: finishedLookCell,
}

/** `showArrangements`: what the columns that tell of a shooting's arrangement lead to. */
export function useShootingOrders(when: () => boolean, showArrangements: (row: OrderRow) => unknown) {
  const businesses = useOptions(businessTypes)
  return useOrderList<OrderRow, OwnSearch>({
    columnType: columnTypes.shooting,
    timeType: 1,
    timeType2: 1,
    clerkType: 0,
    storeTypeId: '1',
    step: 6,
    ownSearch,
    when,
    kinds: withSorting<OrderRow>(
      {
        ...cells,
        photographerStartDate: { ...cells.photographerStartDate, press: showArrangements },
        originalPhotoNum: { press: showArrangements },
        refinedNum: { press: showArrangements },
      },
      alwaysSortable,
    ),
    filters: {
      serviceTypeName: { options: serviceKinds.options, field: 'serviceTypeIds' },
      businessName: { options: () => choicesOf(businesses.items, 'serviceName', 'serviceType'), field: 'businessIds' },
    },
  })
}
