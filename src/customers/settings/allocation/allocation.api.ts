import { crmApi } from '@/common/apis'
import { codeTable } from '@/core/blocks'
import * as codes from '@facts/customers'

export const handOvers = codeTable(codes.handOvers, {
  fromEntry: '开发到提纯',
  fromPurifying: '提纯到邀约',
  fromInviting: '邀约到门市',
})

export const ruleKinds = codeTable(codes.ruleKinds, {
  intention: '按意向度分配',
  staff: '按员工分配',
  channel: '按渠道分配',
})

export const allotModes = codeTable({
  none: { code: 'NOALLOT', text: '不分配' },
  giver: { code: 'FEEDBACKPERSON', text: '回馈个人' },
  /** As the service spells it. */
  rotation: { code: 'DEPARTMEMTROTATION', text: '部门轮单' },
  developer: { code: 'FEEDBACKEXPLOITER', text: '回馈开发人' },
})

/** What is chosen in a tree: the way to each leaf. */
export type Paths = (string | number)[][]

export interface AllotRule {
  ruleType: string
  /** The criterion: its paths as JSON, and its leaves joined by commas. */
  echoData?: string
  fromIds?: string
  /** The same paths, in the field of the rule's kind. */
  degree?: Paths
  department?: Paths
  channel?: Paths
  /** The mode; a rule that comes without one has none to choose. */
  allotRule?: string | null
  /** The receivers of a rotation, in the same forms, and their departments. */
  allotClerk?: Paths
  allotEchoData?: string
  allotClerkIds?: string
  allotDepartmentId?: string
}

export interface AllotStage {
  /** One of `handOvers`. */
  processType: number
  /** The kind of rules in force. */
  setupRuleType: number | string
  /** A list for each kind that the stage offers. */
  ruleList: AllotRule[][]
}

interface Unit {
  id: number
  name: string
  type: number
  subList?: Unit[] | null
}

export const loadStages = () => crmApi.get<AllotStage[]>('/setup/allot/rule/list', undefined, { quiet: true })
export const saveStages = (allotRuleList: AllotStage[]) => crmApi.post('/setup/allot/rule/save', { allotRuleList })
/** Departments with their staff. */
export const loadOrganisation = () => crmApi.anyCode.get<Unit[]>('/customer/department/list')
