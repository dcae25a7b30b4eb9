import type { Order, OrderBaby, OrderCustomer, OrderHead, Product, Service, Spot } from './order'

/** Services leave out what is empty or write null for it, and send the same code as a number here and as a text there. */
export type Wire<Record> = {
  [Field in keyof Record]?: Record[Field] extends string | number | boolean | undefined
    ? string | number | boolean | null
    : never
}

export interface StaffEntry {
  clerkId: number
  clerkName?: string
  name?: string
  storeId?: number
  phone?: string
  isMaster?: boolean | number
}
type StaffList = StaffEntry[] | null

type StaffLists = 'orderClerks' | 'orderCreaters' | 'orderDevelopId'
export interface DocumentHead extends Wire<Omit<OrderHead, StaffLists | 'clothingImages' | 'booking'>> {
  orderClerks?: StaffList
  orderCreaters?: StaffList
  orderDevelopId?: StaffList
  clothingImages?: string[] | null
  /** The last of the creators and of the developers, with the names of all. */
  createrId?: number | '' | null
  createrName?: string | null
  developId?: number | '' | null
  developer?: string | null
  /** Names of the order's staff. */
  checkedData?: string
  customerId?: number | '' | null
  /** The next booking of a stored order. */
  photographerDate?: string | null
  dayId?: number | '' | null
  /** How the flat form calls calendar and month of the wedding. */
  marryDateLunar?: number | string | null
  isLeapMonth?: number | string | null
}

export interface DocumentSpot extends Wire<Omit<Spot, 'booking'>> {
  growNum?: number
  photographerStatus?: number | string | null
  photographerStartDate?: string | null
  photographerEndDate?: string | null
  dayId?: number | '' | null
  /** The booking as the form splits it: the day, and "10:00-11:30". */
  startDate?: string
  endDate?: string
}

export type DocumentProduct = Wire<Product>

export interface DocumentService extends Wire<Omit<Service, 'orderServiceClerks'>> {
  orderServiceClerks?: StaffList
  serviceDateArr?: string[] | null
  /** What is still owed on the line. */
  arrears?: number | null
  productType?: string
  checkedData?: string
}

type ByRound<Lines> = (Lines & { growNum: number; orderId?: number | '' })[] | null

export interface RemovedIds {
  delScenicIds: number[]
  delDetailIds: number[]
  delServiceIds: number[]
}

/** An order as a whole, as the order service takes it, parks it and gives it back. */
export interface OrderDocument extends Partial<RemovedIds> {
  order?: DocumentHead
  storeCustomer?: Wire<OrderCustomer>
  babys?: Wire<OrderBaby>[] | null
  orderGrowScenics?: ByRound<{ orderScenics?: DocumentSpot[] | null }>
  orderGrowProducts?: ByRound<{ products?: DocumentProduct[] | null }>
  orderGrowServices?: ByRound<{ orderServices?: DocumentService[] | null }>
  provincesValueMother?: (number | '')[]
}

/** Replies tell more. */
export interface StoredDocument extends OrderDocument {
  shotId?: number | '' | null
  parents?: { customerId?: number | null }[] | null
}

/** A customer of the store with the data of their last order. */
export interface KnownCustomer
  extends
    Wire<OrderCustomer>,
    Wire<
      Pick<OrderHead, `marry${'Date' | 'IsLunar' | 'IsLeapMonth'}` | `expected${'Day' | 'IsLunar' | 'IsLeapMonth'}`>
    > {
  customerId: number
  name: string
  mobile: string
  babys?: Wire<OrderBaby>[] | null
  developId?: number | '' | null
  developName?: string | null
}

/** What an order takes from a package. */
export interface OrderPackage extends Wire<
  Pick<OrderHead, 'seryName' | 'seryPrice' | 'seryTypeId' | ViewRight> & Required<Order>['packageCounts']
> {
  seryGrowScenics?: ByRound<{ seryScenics?: DocumentSpot[] | null }>
  seryGrowProducts?: ByRound<{ seryProducts?: DocumentProduct[] | null }>
  seryGrowServiceProducts?: ByRound<{ seryServiceProducts?: DocumentService[] | null }>
}
type ViewRight = 'viewOriginal' | 'viewPreliminary' | 'viewIntensive' | 'viewDesign'
