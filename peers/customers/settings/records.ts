/** Among whom customers go round, as the service spells it. */
export const rotation = 'DEPARTMEMTROTATION'

/** One rule of a hand-over. The page keeps its own choices in it too, as JSON texts. */
export interface AllotRule {
  ruleType: string
  /** Classes, staff or channels, joined by commas. */
  fromIds: string
  echoData: string
  allotRule: string
  allotDepartmentId: string
  allotClerkIds: string
  allotEchoData: string
}

/** How a store allocates at one of the `handOvers`. */
export interface AllotStage {
  id: number
  storeId: number
  processType: number
  /** The kind of rules in force. */
  setupRuleType: number
  rules: AllotRule[]
  /** Who had the last turn, by the receivers among whom it goes round. */
  turns: Record<string, number>
}

/** When a customer of one shot type becomes one of another; null is a condition that isn't used. */
export interface GrowRule {
  id: number
  storeId: number
  originalType: number
  targetType: number
  orderDays: number | null
  marryDays: number | null
  expectedDays: number | null
  birthDays: number | null
  status: number
  /** The day on which it was last applied. */
  appliedOn: string
}

export interface OnlineForm {
  id: number
  storeId: number
  /** The part of its address that nobody can guess. */
  key: string
  formName: string
  channelId: number
  shotType: number
  nameCode: string
  mobileCode: string
  wechatCode: string
  status: number
}

/** One per store, with the store's id. The demo studio calls no outside service, so it keeps no secret of one. */
export interface RobotSetting {
  id: number
  dingPushStatus: number
  dingRobotUrl: string
  hasSign: boolean
  wechatPushStatus: number
  wechatRobotUrl: string
}

/** The same for the account at 云雀. */
export interface OutsideAccount {
  id: number
  name: string
}

export interface RobotTemplate {
  id: number
  storeId: number
  pushType: number
  pushTemplate: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    allotRules: AllotStage
    growRules: GrowRule
    onlineForms: OnlineForm
    robotSettings: RobotSetting
    robotTemplates: RobotTemplate
    outsideAccounts: OutsideAccount
  }
}
