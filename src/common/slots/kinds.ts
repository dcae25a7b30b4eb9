import { serviceKinds } from '@facts/orders'
import { appointmentTypes, scheduleTypes } from '@facts/schedule'
import { otherGroupStore } from '../stores/groupStores'
import { knownSettings } from '../stores/storeSettings'

/** What guests come for. Each service has a code of its own for the same kind: this is where they meet. */
export const bookingKinds = {
  homeVisit: {
    name: '爱婴上门',
    /** As in "上门预约时间". */
    word: '上门',
    searchType: 4,
    scheduleType: scheduleTypes.aiYing,
    /** Sent as `searchType` of the detailed month. */
    capacityType: 3,
    /** Stem of its counts in a `DayLoad`. */
    counts: 'aiYing',
    columnType: 14,
    printColumnType: 20,
    storeTypeId: 2,
    remarkStatus: 8,
    /** The field that names a guest's row. */
    rowId: 'photoId',
    /** While this setting of the store is on, the kind is booked on slots. */
    setting: 'photoScheduleStatus',
  },
  shooting: {
    name: '拍照',
    word: '拍摄',
    searchType: 0,
    scheduleType: scheduleTypes.photo,
    capacityType: 0,
    counts: 'photo',
    columnType: 15,
    printColumnType: 21,
    storeTypeId: 2,
    remarkStatus: 9,
    rowId: 'photoId',
    setting: 'photoScheduleStatus',
  },
  selection: {
    name: '选片',
    word: '选片',
    searchType: 1,
    scheduleType: scheduleTypes.select,
    arrangeSubType: appointmentTypes.select,
    capacityType: 1,
    counts: 'select',
    columnType: 16,
    printColumnType: 22,
    storeTypeId: 4,
    remarkStatus: 10,
    rowId: 'arrangeSubId',
    setting: 'selectScheduleStatus',
  },
  fineLook: {
    name: '精修看版',
    word: '精修看版',
    searchType: 6,
    scheduleType: scheduleTypes.lookRefiner,
    arrangeSubType: appointmentTypes.lookRefiner,
    capacityType: 6,
    counts: 'lookRefiner',
    columnType: 27,
    printColumnType: 68,
    storeTypeId: 6,
    remarkStatus: 11,
    rowId: 'arrangeSubId',
    setting: 'lookRefinerScheduleStatus',
  },
  designLook: {
    name: '设计看版',
    word: '设计看版',
    searchType: 2,
    scheduleType: scheduleTypes.lookDesign,
    arrangeSubType: appointmentTypes.lookDesigner,
    capacityType: 2,
    counts: 'lookDesign',
    columnType: 17,
    printColumnType: 23,
    storeTypeId: 8,
    remarkStatus: 11,
    rowId: 'arrangeSubId',
    setting: 'lookDesignerScheduleStatus',
  },
  pickup: {
    name: '取件',
    word: '取件',
    searchType: 3,
    counts: 'taked',
    columnType: 18,
    printColumnType: 24,
    storeTypeId: 9,
    remarkStatus: 10,
    rowId: 'arrangeId',
  },
  service: {
    name: '服务',
    word: '服务',
    searchType: 5,
    counts: 'service',
    columnType: 19,
    printColumnType: 25,
    storeTypeId: 1,
    remarkStatus: 13,
    rowId: 'serviceId',
  },
} as const

export type BookingKind = keyof typeof bookingKinds

/** The kinds that can have slots, in the order in which screens offer them. */
export const slotKinds = ['homeVisit', 'shooting', 'selection', 'fineLook', 'designLook'] as const
export type SlotKind = (typeof slotKinds)[number]
export const isSlotKind = (kind: BookingKind): kind is SlotKind => slotKinds.includes(kind as SlotKind)

/** The customer comes back after the shooting. */
export type AppointmentKind = 'selection' | 'fineLook' | 'designLook'

/** Whether the store books this kind on slots, and not at free times. */
export const booksOnSlots = (kind: BookingKind, settings = knownSettings()) =>
  isSlotKind(kind) && settings[bookingKinds[kind].setting] !== 0

/**
 * The same of the store that a booking lies in: each store of a group has its own way, which the own one's stands for where
 * the service doesn't tell it. Whoever loads a booking loads the group's stores with it.
 */
export function booksOnSlotsIn(kind: BookingKind, storeId: number | '' | undefined) {
  const told = Object.entries(otherGroupStore(storeId) ?? {}).filter(([, value]) => value !== null)
  return booksOnSlots(kind, { ...knownSettings(), ...Object.fromEntries(told) })
}

/** Rows of the boards carry only `orderType`. */
export interface OrderOfKind {
  serviceType?: number | string | null
  orderType?: number | string | null
}

export const isHomeVisit = ({ serviceType, orderType }: OrderOfKind) =>
  [serviceType, orderType].map(Number).includes(serviceKinds.homeVisit)

/** Of an order's row with its spots: not every service tells both of which kind they are. */
export const shootingKindOf = (...told: OrderOfKind[]): 'homeVisit' | 'shooting' =>
  told.some(isHomeVisit) ? 'homeVisit' : 'shooting'
