import { erpApi, openPlatform } from '@/common/apis'
import type { PackageNode } from '@/common/packageTree'
import { bookingIn, loadSlots, type Booking, type SlotQuery } from '@/common/slots'
import type { Page } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { mapData } from '@/core/request'
import type { KnownCustomer, Wire } from '../order/document'
import type { ArrangementPart, ProductsPart } from '../order/flatOrderOf'
import type { OrderBaby } from '../order/order'
import { orderCall, type CustomerQuery } from '../order/order.api'

export const updateArrangement = (part: ArrangementPart) => orderCall('updateOrderArrange', part)

/** The slot of its own day that a booking lies in. An order may still name one that the day hasn't any more. */
export async function loadOwnSlot({ day, dayId }: Booking, query: Omit<SlotQuery, 'day'>) {
  const slots = dayId && (await loadSlots({ ...query, day }, { quiet: true }))
  if (!slots || !slots.ok) return dayId
  const slot = slots.data.find(({ id }) => id === dayId)
  return slot ? bookingIn(day, slot).dayId : ''
}

export const updateProducts = (part: ProductsPart) => orderCall('update', part)

interface Birthday {
  birthday?: string
  isLunar?: string
  isLeapMonth?: number
}
type Home = 'address' | `${'province' | 'city' | 'country'}${'' | 'Name'}`
type Origin = 'channelId' | `promoter${'Id' | 'Name' | 'Mobile'}`
type Role = 'customerSex' | 'spouseSex'

/** Whatever the two persons are to each other, they are called mother and father here. */
export interface Family extends Pick<KnownCustomer, Home | Origin | Role> {
  motherMsg?: (Birthday & { customerId: number; motherName: string; motherMobile: string }) | null
  fatherMsg?: (Birthday & { fatherName: string; fatherMobile: string }) | null
  babyMsgs?: Wire<OrderBaby>[] | null
}

const lunar = '1'
const asKnownCustomer = ({ motherMsg: first, fatherMsg: second, babyMsgs, ...others }: Family): KnownCustomer => ({
  ...others,
  customerId: first?.customerId ?? 0,
  name: first?.motherName ?? '',
  mobile: first?.motherMobile ?? '',
  birthday: first?.birthday ?? '',
  isLunar: first?.isLunar ?? lunar,
  isLeapMonth: first?.isLeapMonth ?? 0,
  spouseName: second?.fatherName ?? '',
  spouseMobile: second?.fatherMobile ?? '',
  spouseBirthday: second?.birthday ?? '',
  isLunar2: second?.isLunar ?? lunar,
  isLeapMonth2: second?.isLeapMonth ?? 0,
  babys: (babyMsgs ?? []).map((baby) => ({ ...baby, isLunar: baby.isLunar ?? lunar })),
})

export async function findFamilies({ queryParams, pageNumber, pageSize }: CustomerQuery, { quiet = false } = {}) {
  const query = { searchInfo: encodeURIComponent(queryParams), pageNumber, pageSize }
  const result = await erpApi.get<Page<Family>>('sorvane/customer/findByPhone', query, {
    fields: { isLeapMonth: 'number' },
    quiet,
  })
  const families = mapData(result, (page) => ({ ...page, content: (page?.content ?? []).map(asKnownCustomer) }))
  if (!families.ok || families.data.content.every(({ channelId }) => channelId !== undefined)) return families

  // where they came from may be told by the other search alone; an order that is saved without it would take it from them
  const found = await orderCall<Page<KnownCustomer>>(
    'findByPhone',
    { queryParams, pageNumber, pageSize },
    { quiet: true },
  )
  const known = (found.ok && found.data?.content) || []
  return mapData(families, (page) => ({
    ...page,
    content: page.content.map((family) => {
      const { channelId, promoterName, promoterMobile } =
        known.find(({ customerId }) => customerId === family.customerId) ?? {}
      return { channelId, promoterName, promoterMobile, ...family }
    }),
  }))
}

interface Choice {
  value: number
  label: string
  children?: Choice[] | null
}
const asNode = ({ value, label, children }: Choice): PackageNode => ({
  id: value,
  seryLabel: label,
  children: children?.map(asNode),
})

/** The packages for a kind of service, or without one all, below their types; those of the own store unless one is given. */
export async function loadPackagesOf(orderType?: number | '', storeId?: number) {
  const body = orderType === undefined && !storeId ? undefined : { orderType, storeId }
  const result = await openPlatform.post<Choice[] | null>('product/sery/seryTypeWithList', body, {
    fields: { value: 'number' },
  })
  return mapData(result, (types) => types?.map(asNode))
}

export const loadSources = (storeId: number) =>
  erpApi.get<DictionaryEntry[]>('sorvane/erpOrder/selectcome', { storeId })
export const addSource = (storeId: number, value: string) =>
  openPlatform.post('product/dict/insertCustomerCome', { storeId, value })
export const deleteSource = (id: DictionaryEntry['id']) => erpApi.del(`sorvane/erpOrder/delCome/?id=${id}`)

/** Of the own store unless another one is given, whose types can only be chosen. The field itself says if there are none. */
export async function loadShotTypes(storeId?: number) {
  const result = await erpApi.get<{ id: number; shotType: string }[] | null>(
    'sorvane/erpOrder/getShotTypes',
    { storeId },
    { fields: { shotType: 'text' }, quiet: true },
  )
  return mapData(result, (types): DictionaryEntry[] =>
    (types ?? []).map(({ id, shotType }) => ({ id, value: shotType, ...(storeId && { storeId: 0 }) })),
  )
}
export const addShotType = (shotType: string) => orderCall('addShotType', { shotType })
export const deleteShotType = (id: DictionaryEntry['id']) => orderCall('deleteShotType/', { id })
