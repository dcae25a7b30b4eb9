import { erpApi, storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { loadGroupStores } from '@/common/stores'
import { mapData } from '@/core/request'

type Value = string | number | null
type Loose<Field extends string> = Partial<Record<Field, Value>>
type Texts<Field extends string> = Partial<Record<Field, string | null>>
type Clerks = { clerkName: string }[] | null

/** How many photos of a round are taken, retouched and go where; its first spot has them. */
type PhotoCounts = Loose<'originalPhotoNum' | 'refinedNum' | 'ruDi' | 'pNumber'>

export type PrintedSpot = Texts<'photographerStartDate' | 'photographerEndDate'> &
  PhotoCounts &
  Loose<
    | 'scenicName'
    | 'level'
    | 'studioId'
    | 'studioName'
    | 'remark'
    | 'clothGroups'
    | 'clothNum'
    | 'styleGroups'
    | 'clothRemark'
  >

export interface PrintedService extends Texts<
  'productName' | 'productTypeName' | 'remark' | 'serviceBeginTime' | 'serviceEndTime'
> {
  orderServiceClerks?: Clerks
}

export interface PrintedBaby extends Texts<'babyName' | 'babyBirthday' | 'childBrith'> {
  /** 0 a boy, 1 a girl; means nothing while the baby isn't born. */
  babySex?: Value
  isBorn?: Value
}

/** One round of an order, with the spots and services of all. */
export interface OrderPrintRecord
  extends
    Texts<
      | 'arrangeNum'
      | 'storeName'
      | 'storePhone'
      | 'storeAddress'
      | 'createTime'
      | 'customerName'
      | 'customerMobile'
      | 'seryName'
      | 'clerkName'
      | 'photographerDate'
      | 'selectDate'
      | 'marryDate'
      | 'marryDateSolar'
      | 'signUrl'
      | 'printInstructions'
      // the products as one text, for the child form and for the wedding form
      | 'orderGrowProducts'
      | 'productTexts'
    >,
    PhotoCounts,
    Loose<'serviceTypeId' | 'customerSex' | 'receivables' | 'arrears'> {
  babys?: PrintedBaby[] | null
  orderGrowScenics?: { growNum?: Value; orderScenics?: PrintedSpot[] | null }[] | null
  orderGrowServices?: { orderServices?: PrintedService[] | null }[] | null
}

/** What the forms read of a whole order. */
export interface PrintedOrder
  extends Loose<'receivables' | 'arrears'>, Pick<OrderPrintRecord, 'babys' | 'orderGrowScenics' | 'orderGrowServices'> {
  order?: Texts<'orderNum' | 'storeName' | 'createTime' | 'seryName' | 'photographerDate'> &
    Loose<'serviceTypeId' | 'originalPhotoNum' | 'refinedNum' | 'bottomEntryNum' | 'pNumber'> & { orderClerks?: Clerks }
  storeCustomer?: Texts<'name' | 'mobile'> & Loose<'customerSex'>
  orderGrowProducts?: { products?: Loose<'productName' | 'productNum'>[] | null }[] | null
}

export interface PrintingStore extends Texts<'sealUrl' | 'customerServerMobile' | 'address'> {
  storeAttach?: Texts<'orderInstructions'> | null
}

export interface NamedServiceType {
  serviceId: number
  serviceName: string
  manNamed: string
  womanNamed: string
}

export const loadPrintRecord = (orderId: number, growNum: number) =>
  erpApi.post<OrderPrintRecord | null>('/sorvane/erpOrder/newPrintOrders', { orderId, growNum })

export const loadPrintedOrder = (orderId: number, how?: { quiet: boolean }) =>
  erpApi.post<PrintedOrder | null>('/sorvane/erpOrder/getOrderInfo', { orderId }, how)

/** The service tells about the signed-in store alone; another one is found among those of the group. */
export async function loadPrintingStore(storeId: number) {
  const user = signedInUser()
  if (storeId === user.storeId || !user.storeGroupId)
    return storeApi.get<PrintingStore | null>('sorvane/store/findStoreById/')
  return mapData(await loadGroupStores(), (stores): PrintingStore | undefined =>
    stores.find(({ id }) => id === storeId),
  )
}

/** Of the signed-in store unless one is named. They only lend a form two words, so it does without them. */
export async function serviceTypesOf(storeId?: number) {
  const path = `/serviceType/findList?storeId${storeId === undefined ? '' : `=${storeId}`}`
  const result = await storeApi.get<NamedServiceType[] | null>(path, undefined, { quiet: true })
  return (result.ok && result.data) || []
}
