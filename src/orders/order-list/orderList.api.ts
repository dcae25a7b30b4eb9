import { erpApi } from '@/common/apis'
import { blankSearch, familyDates, type OrderRow } from '@/common/order-lists'
import { isStoreOfKind } from '@/common/stores'

export const columnTypes = { shooting: 10, service: 11 } as const

/** What shooting orders are searched by here, beyond the conditions of all lists. */
export const ownSearch = () => ({
  timeType3: 1,
  startTime3: '',
  endTime3: '',
  year3: '',
  month3: '',
  isLunar: '',
  timeType4: familyDates.codes[isStoreOfKind('child') ? 'wedding' : 'due'],
  startTime4: '',
  endTime4: '',
  birthDayStart: '',
  birthDayEnd: '',
  marryDateStart: '',
  marryDateEnd: '',
  serviceTypeIds: [] as number[],
  businessIds: [] as number[],
  seryName: '',
  /** Types of packages, whatever the name says. */
  seryIds: [] as number[],
  seryPriceStart: '',
  seryPriceEnd: '',
  auditStatus: '1',
})
export type OwnSearch = ReturnType<typeof ownSearch>

export const blankServiceQuery = () => ({
  ...blankSearch(),
  serviceStatuss: [] as number[],
  productIds: [] as number[],
})

export const deleteOrder = ({ orderId }: OrderRow) => erpApi.del(`/sorvane/erpOrder/del/${orderId}/1`)
