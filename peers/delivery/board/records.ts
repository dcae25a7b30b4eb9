import type { Studio } from '../../kernel/records'

/** Every store has it without a record; it holds for the service types that no other plan names. */
export const defaultPlanId = -1

/** `id` is also its `planId`. */
interface ProcessPlan {
  id: number
  storeId: number
  planName: string
}

/** A service type follows one plan. */
interface PlanBinding {
  id: number
  storeId: number
  planId: number
  serviceId: number
}

export const directions = { before: 0, after: 1 } as const

/** The step `stepId2` is to be done so many days before or after `stepId1`. Without days it demands nothing. */
interface ProcessRule {
  id: number
  storeId: number
  planId: number
  stepId1: number
  timeType: number
  day: number | ''
  stepId2: number
}

/** "几" stands for the days. `states` are those of the board in which a round that stays so long is warned of. */
export const warningKinds = [
  { id: 1, remark: '开单后几天未预约拍摄', day: 7, states: [1] },
  { id: 2, remark: '拍摄完成后几天未初修', day: 3, states: [4] },
  { id: 3, remark: '拍摄完成后几天未选片', day: 10, states: [5] },
  { id: 4, remark: '选片完成后几天未精修', day: 7, states: [8] },
  { id: 5, remark: '选片完成后几天未设计', day: 15, states: [9] },
  { id: 6, remark: '选片完成后几天未发厂家', day: 20, states: [15] },
  { id: 7, remark: '发厂家后几天未到店', day: 10, states: [17] },
  { id: 8, remark: '到店后几天未取件', day: 7, states: [18, 19] },
]

/** What a store has made of one of the `warningKinds`; `status` 1 is on. */
interface ProcessWarning {
  id: number
  storeId: number
  kind: number
  status: number
  day: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    processPlans: ProcessPlan
    planBindings: PlanBinding
    processRules: ProcessRule
    processWarnings: ProcessWarning
  }
}

export const warningsOf = ({ collection }: Studio, storeId: number) =>
  warningKinds.map((kind) => {
    const { status = 0, day = kind.day } = collection('processWarnings').where({ storeId, kind: kind.id })[0] ?? {}
    return { ...kind, status, day }
  })
