export const channels = { officialAccount: 'wx', textMessage: 'sms' } as const
export type ChannelName = (typeof channels)[keyof typeof channels]

export const triggers = { atOnce: 0, before: 1, after: 2 } as const
export const timeUnits = { seconds: 0, minutes: 1, hours: 2, days: 3 } as const

/** When the messages of a rule go out; all but the trigger is empty where they go at once. */
export const blankTiming = {
  /** One of `triggers`: before or after the step. */
  triggerStatus: triggers.atOnce as number,
  timeCount: '' as number | '',
  /** One of `timeUnits`. */
  timeUnit: '' as number | '',
  /** Of days: its hour and minute count, not its date. */
  time: '',
}
export type Timing = typeof blankTiming

/** By which a store writes to its customers. */
export type PushRule = Timing & {
  id: number
  storeId: number
  channel: ChannelName
  stepId: number
  ruleName: string
  /** The text, or the parts of a template message as JSON. */
  templateParams: string
  status: number
  createTime: string
  createrName: string
  updateTime: string
  updaterName: string
}

/** A message that a customer has got. */
export interface PushRecord {
  id: number
  ruleId: number
  storeId: number
  channel: ChannelName
  orderId: number
  stepId: number
  /** What of the order the customer has heard of by it. */
  about: string
  pushTime: string
  responseStatus: number
}

/** Up to when the rules have been followed. */
interface PushClock {
  id: number
  until: string
}

export interface SystemMessage {
  id: number
  type: number
  title: string
  content: string
  create_time: string
}

export interface AppPush {
  id: number
  storeId: number
  pushTitle: string
  pushContent: string
  pushType: string
  contentId: number | ''
  contentName: string
  roleId: string
  roleName: string
  pushTime: string
  /** Somebody has sent it before its time. */
  wasTriggered: boolean
}

declare module '../kernel/records' {
  interface RecordKinds {
    pushRules: PushRule
    pushRecords: PushRecord
    pushClock: PushClock
    systemMessages: SystemMessage
    appPushes: AppPush
  }
}
