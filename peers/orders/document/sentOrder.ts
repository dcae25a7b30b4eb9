import { productSources } from '../../../facts/orders'
import type {
  DocumentHead,
  DocumentProduct,
  DocumentService,
  DocumentSpot,
  OrderDocument,
  RemovedIds,
} from '../../../src/orders/order/document'
import type { FlatOrder } from '../../../src/orders/order/flatOrderOf'
import type { StoredCustomer } from '../../common/customers/customer'
import { staffOf, type Order, type OrderProduct, type OrderService, type Round } from '../../common/orders/records'
import type { SentTime } from '../../common/schedule/book'
import type { Arrangement } from '../../common/schedule/records'
import { momentOf } from '../../kernel/days'
import type { Fields } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'

// An order comes as a document or flat. Each shape saves its own fields whole, and only those are read here.

export interface SentLine<Record> {
  id?: number
  fields: Partial<Record>
}

export interface SentRound {
  fields: Partial<Round>
  /** Without a `time`, the booking stays as it is. */
  spots: (SentLine<Arrangement> & { time?: SentTime })[]
  products: SentLine<OrderProduct>[]
  services: SentLine<OrderService>[]
}

export interface SentOrder extends RemovedIds {
  head: Partial<Order>
  customerId: unknown
  customer: Partial<StoredCustomer>
  rounds: SentRound[]
}

const texts = <Name extends string>(sent: object, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, String((sent as Fields)[name] ?? '')])) as Record<Name, string>
const codes = <Name extends string>(sent: object, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, Number((sent as Fields)[name]) || 0])) as Record<Name, number>
/** Ids and counts that may be empty. */
function optionals<Name extends string>(sent: object, ...names: Name[]) {
  const read = (value: unknown) => (value === undefined || value === null || value === '' ? '' : Number(value))
  return Object.fromEntries(names.map((name) => [name, read((sent as Fields)[name])])) as Record<Name, number | ''>
}

/** A form leaves a part that it doesn't show out whole; of one that was emptied, the codes still come. */
const isShownBy = (code: unknown) => code !== undefined

export function customerOf(sent: Fields = {}): Partial<StoredCustomer> {
  const sex = Number(sent.customerSex ?? 1)
  const { spouseName, spouseMobile, promoterMobile } = texts(sent, 'spouseName', 'spouseMobile', 'promoterMobile')
  return {
    ...texts(sent, 'name', 'mobile', 'birthday', 'spouseBirthday', 'promoterName', 'address'),
    ...texts(sent, 'province', 'city', 'country'),
    ...codes(sent, 'isLunar', 'isLeapMonth', 'isLunar2', 'isLeapMonth2', 'channelId'),
    sex,
    promoterId: Number(sent.promoterId) || undefined,
    promoterPhone: promoterMobile,
    ...(isShownBy(sent.spouseSex) && {
      spouseName,
      spousePhone: spouseMobile,
      isSpouseSameSex: Number(sent.spouseSex) === sex,
    }),
  }
}

export const babiesOf = (sent: object[] | null | undefined) =>
  (sent ?? []).map((baby) => ({
    ...texts(baby, 'babyName', 'babyBirthday', 'childBrith'),
    ...codes(baby, 'babySex', 'isBorn', 'isLunar', 'isLeapMonth'),
  }))

type SentStaff = Pick<DocumentHead, 'orderClerks' | 'orderCreaters' | 'createrId' | 'orderDevelopId' | 'developId'>
export const staffListsOf = (studio: Studio, head: SentStaff) => ({
  orderClerks: staffOf(studio, head.orderClerks),
  orderCreaters: staffOf(studio, head.orderCreaters ?? [{ clerkId: head.createrId }]),
  orderDevelopId: staffOf(studio, head.orderDevelopId ?? [{ clerkId: head.developId }]),
})

export const flatWeddingOf = (head: { marryDate?: string; marryDateLunar?: unknown; isLeapMonth?: unknown }) => ({
  marryDate: head.marryDate ?? '',
  marryIsLunar: Number(head.marryDateLunar) || 0,
  marryIsLeapMonth: Number(head.isLeapMonth) || 0,
})

const headOf = (studio: Studio, head: SentStaff & { seryPrice?: unknown }) => ({
  ...texts(head, 'seryName', 'remark'),
  ...optionals(head, 'seryId', 'photoPeoNum'),
  ...codes(head, 'viewOriginal', 'viewPreliminary', 'viewIntensive', 'viewDesign'),
  seryPrice: Number(head.seryPrice),
  ...staffListsOf(studio, head),
})

const countsOf = (first: object = {}) => optionals(first, 'originalPhotoNum', 'ruDi', 'ruCe', 'refinedNum', 'pNumber')
const urgencyOf = (sent: object = {}) => ({ ...codes(sent, 'isUrgent'), ...texts(sent, 'urgentDate') })
const idOf = (id: unknown) => Number(id) || undefined

const spotOf = (row: Pick<DocumentSpot, 'id'>) => ({
  id: idOf(row.id),
  fields: {
    ...texts(row, 'scenicName', 'scenicType', 'type', 'level', 'clothRemark', 'remark'),
    ...optionals(row, 'scenicId', 'scenicPrice', 'styleGroups', 'clothGroups', 'clothNum', 'studioId'),
  },
})

const goodsOf = (line: object) => ({
  ...texts(line, 'productName', 'pNumber', 'remark'),
  ...codes(line, 'productId', 'productPrice', 'productNum'),
})

const productOf = (line: DocumentProduct) => ({
  id: idOf(line.id),
  fields: {
    ...goodsOf(line),
    ...urgencyOf(line),
    ...texts(line, 'productType'),
    ...optionals(line, 'productTypeId'),
    source: String(line.source ?? productSources.ofPackage),
  },
})

export const flatProductOf = (line: FlatOrder['orderProducts'][number]['products'][number]) =>
  productOf({ ...line, id: line.detailId, pNumber: line.pnumber })

const serviceOf = (studio: Studio, line: DocumentService) => ({
  id: idOf(line.id),
  fields: {
    ...goodsOf(line),
    productTypeName: String(line.productTypeName ?? line.productType ?? ''),
    orderServiceClerks: staffOf(studio, line.orderServiceClerks),
    serviceBeginTime: momentOf(line.serviceDateArr?.[0]),
    serviceEndTime: momentOf(line.serviceDateArr?.[1]),
    source: Number(line.source) || 1,
    moneyAffiliation: Number(line.moneyAffiliation) || 1,
  },
})

const removedOf = (body: object): RemovedIds =>
  saveForm(body, { delScenicIds: [], delDetailIds: [], delServiceIds: [] })

const numbered = <Entry extends { growNum?: number }>(list: Entry[] | null | undefined, growNum: number) =>
  (list ?? []).filter((entry) => Number(entry.growNum) === growNum)

/** What the form didn't show stays as it is. So do the bookings of stored spots. */
export function readDocument(studio: Studio, body: OrderDocument): SentOrder {
  const { order: head = {}, storeCustomer } = body
  return {
    head: {
      ...headOf(studio, head),
      ...texts(head, 'clothingDressDate', 'clothingBorrowDate', 'clothingReturnDate'),
      clothingImages: head.clothingImages ?? [],
      ...(isShownBy(head.marryIsLunar) && {
        ...texts(head, 'marryDate'),
        ...codes(head, 'marryIsLunar', 'marryIsLeapMonth'),
      }),
      ...(isShownBy(head.expectedIsLunar) && {
        ...texts(head, 'expectedDay'),
        ...codes(head, 'expectedIsLunar', 'expectedIsLeapMonth'),
      }),
      ...(isShownBy(body.babys) && { babys: babiesOf(body.babys) }),
    },
    customerId: storeCustomer?.customerId ?? head.customerId,
    customer: customerOf(storeCustomer),
    rounds: (body.orderGrowScenics ?? []).map(({ orderScenics, growNum }) => {
      const first = orderScenics?.[0] ?? {}
      const serviceTypeId = studio.collection('serviceTypes').find(first.serviceTypeId)?.id
      return {
        fields: {
          ...countsOf(first),
          ...urgencyOf(first),
          ...optionals(first, 'photoSchemeId'),
          ...(serviceTypeId && { serviceTypeId }),
        },
        spots: (orderScenics ?? []).map((row) => ({
          ...spotOf(row),
          time: row.id ? undefined : { start: row.photographerStartDate, end: row.photographerEndDate },
        })),
        products: numbered(body.orderGrowProducts, growNum).flatMap(({ products }) => (products ?? []).map(productOf)),
        services: numbered(body.orderGrowServices, growNum).flatMap(({ orderServices }) =>
          (orderServices ?? []).map((line) => serviceOf(studio, line)),
        ),
      }
    }),
    ...removedOf(body),
  }
}

export function readFlat(studio: Studio, body: FlatOrder): SentOrder {
  // a service order has no spots
  const lines = body.orderScenics ?? [...body.orderServices, ...body.orderProducts]
  const numbers = [...new Set(lines.map(({ growNum }) => Number(growNum)))]
  return {
    head: {
      ...headOf(studio, body.order),
      ...flatWeddingOf(body.order),
      ...(isShownBy(body.babys) && { babys: babiesOf(body.babys) }),
    },
    customerId: body.storeCustomer?.customerId,
    customer: customerOf(body.storeCustomer),
    rounds: numbers.map((growNum) => {
      const rows = numbered(body.orderScenics, growNum)
      const serviceTypeId = studio.collection('serviceTypes').find(rows[0]?.serviceTypeId)?.id
      return {
        fields: { ...countsOf(rows[0]), ...(serviceTypeId && { serviceTypeId }) },
        spots: rows.map((row) => ({
          ...spotOf(row),
          time: { start: row.photographerDate, end: row.photographerEndDate },
        })),
        products: numbered(body.orderProducts, growNum).flatMap(({ products }) => products.map(flatProductOf)),
        services: numbered(body.orderServices, growNum).map((line) => serviceOf(studio, line)),
      }
    }),
    ...removedOf(body),
  }
}
