import type { Staff } from '../orders/records'

export const blankSlot = {
  /** "09:00" */
  serviceStartTime: '',
  serviceEndTime: '',
  maximumCapacity: 0,
  /** Of these, the places that customers may book themselves. */
  onlineCapacity: 0,
  scheduleArea: '',
  scheduleLabel: '',
  /** The door teams' shares of a home-visit slot. */
  teamSchedules: [] as { teamId: number; maximumCapacity: number }[],
}
type SlotFields = typeof blankSlot & { id: number; storeId: number; type: number }

/** A slot of every Monday ("1") to Sunday ("7"). */
export type WeeklySlot = SlotFields & { week: string }
/** A slot of one date. A date that has any of a kind no longer follows its weekday in that kind. */
export type DayControl = SlotFields & { date: string }

export interface ScheduleSetting {
  id: number
  storeId: number
  type: number
  /** "-1" is the whole kind, and holds the last day that can be booked. */
  week: string
  scheduleMinute: number | ''
  endSchedule: string
}

/** One place of a slot that nobody is to get. */
interface SlotBlock {
  id: number
  storeId: number
  type: number
  startTime: string
  endTime: string
  forbiddenReason: string
  forbiddenClerk: string
  forbiddenTime: string
}

export const crewPosts = [
  'photographer',
  'photoAssistant',
  'dresser',
  'dresserAssistant',
  'guidance',
  'guidanceAssistant',
] as const
export type CrewPost = (typeof crewPosts)[number]

const none = '' as number | ''
const nobody = [] as Staff[]

export const blankArrangement = {
  scenicId: none,
  scenicName: '',
  scenicType: '',
  type: '',
  level: '',
  scenicPrice: none,
  styleGroups: none,
  clothGroups: none,
  clothNum: none,
  clothRemark: '',
  studioId: none,
  remark: '',

  photographerStartDate: '',
  photographerEndDate: '',
  /** 1: it takes a place of its slot. */
  isUseSchedule: 1,
  /** Only a hint: a booking holds the slot of its store, day and start. */
  dayId: none,
  teamId: none,
  address: '',
  backColor: '',
  /** When it was moved last. */
  editPhotographerTime: '',
  photographerStatus: 0,
  finished: '',

  photographerClerks: nobody,
  photoAssistantClerks: nobody,
  dresserClerks: nobody,
  dresserAssistantClerks: nobody,
  guidanceClerks: nobody,
  guidanceAssistantClerks: nobody,
  selectClerks: nobody,
  inviteClerks: nobody,
  netSalesClerks: nobody,
}

/** One spot of a round: the order's row and the schedule's booking in one. `id` is `photoId`. */
export type Arrangement = typeof blankArrangement & {
  id: number
  orderId: number
  growNum: number
  photoStoreId: number
}

export const blankAppointment = {
  status: 0,
  arrangeStartDate: '',
  arrangeEndDate: '',
  isUseSchedule: 1,
  arrangeClerks: nobody,
  remark: '',
  backColor: '',
}

/** The customer comes to select, to look at the work, or to pick it up. `id` is `arrangeSubId`. */
export type Appointment = typeof blankAppointment & {
  id: number
  orderId: number
  growNum: number
  type: number
  arrangeStoreId: number
  /** Picture of the signature by which the customer has accepted a look. */
  signatureUrl?: string
  /** Of a pickup: how the customer gets the products. */
  deliveryWay?: string
}

/** Somebody set, moved or emptied a time of a round. */
export interface ChangeRecord {
  id: number
  orderId: number
  growNum: number
  /** One of `scheduleTypes` and `unslottedTypes`. */
  type: number
  lastStartTime: string
  lastEndTime: string
  updateStartTime: string
  updateEndTime: string
  clerkName: string
  createTime: string
  remark: string
  /** Of a shooting: who was arranged for it then. */
  crew?: Record<'photographer' | 'dresser' | 'guidance', string>
}

/** Somebody is away, from a half of one day up to and with a half of another. */
export interface Leave {
  id: number
  storeId: number
  clerkId: number
  /** "2026-03-08" */
  leaveStartDate: string
  startType: number
  leaveEndDate: string
  endType: number
  leaveTypeId: number
  leaveType: string
  leaveReason: string
}

interface LeaveType {
  id: number
  /** 0: every store has it, and none can delete it. */
  storeId: number
  leaveType: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    slots: WeeklySlot
    dayControls: DayControl
    scheduleSettings: ScheduleSetting
    slotBlocks: SlotBlock
    arrangements: Arrangement
    appointments: Appointment
    changeRecords: ChangeRecord
    leaves: Leave
    leaveTypes: LeaveType
  }
}
