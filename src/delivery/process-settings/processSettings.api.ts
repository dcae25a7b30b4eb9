import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { codeTable, optionSource } from '@/core/blocks'
import { loadServiceTypes } from '@/orders'

/** Time limits for some of the store's service types. */
export interface Plan {
  id: number | string
  /** Only renaming and deleting go by this one. */
  planId: number | string
  storeId: number
  planName: string
}

export const isDefaultPlan = (id: unknown) => Number(id) === -1

export interface StepKind {
  /** Rises along the road. */
  step: number
  name: string
  disabled?: boolean
}
export type StepKinds = Record<'startTypes' | 'endTypes', StepKind[]>

export const directions = codeTable({
  before: { code: 0, text: '前' },
  after: { code: 1, text: '后' },
})

/** `stepId2` is to be done so many days before or after `stepId1`. */
export interface Rule {
  id?: number
  planId?: number | string | null
  stepId1: number | ''
  timeType: number | ''
  day: number | string
  stepId2: number | ''
}

export interface Warning {
  id: number
  /** "几" stands for the days. */
  remark: string
  /** 1 on, 0 off. */
  status: number
  day: number | string
}

const send = <Data = unknown>(name: string, body?: object) => erpApi.post<Data>(`/process/${name}`, body)
const ownStore = () => ({ storeId: signedInUser().storeId })

export const serviceTypes = optionSource(() => loadServiceTypes(signedInUser().storeId))

export const loadPlans = () => erpApi.get<Plan[] | null>('/process/getProcessPlan')
export const addPlan = (planName: string) => send('addProcessPlan', { ...ownStore(), planName })
export const renamePlan = ({ planId }: Plan, planName: string) => send('updateProcessPlan', { planId, planName })
export const deletePlan = ({ planId }: Plan) => send('deleteProcessPlan', { planId })

export interface Binding {
  planId: number | string
  serviceId: number
}
/** Bindings to other plans may come too. */
export const loadBindings = ({ storeId, id }: Plan) =>
  send<Binding[] | null>('getServiceTypeByPlan', { storeId, planId: id })
export const saveBindings = ({ id }: Plan, serviceIds: number[]) =>
  send('updateServiceTypePlan', { planId: id, serviceIds, ...ownStore() })

export const loadStepKinds = () => erpApi.get<StepKinds>('/process/getProcessSteps')
export const loadRules = ({ id }: Plan) => send<Rule[] | null>('getNewProcessControlRules', { planId: id })
export const saveRule = (rule: Rule) => send('saveProcessRule', rule)

export const loadWarnings = () => send<Warning[] | null>('getWarnSettings')
export const saveWarning = ({ id, status, day }: Warning) => send('updateWarnSetting', { id, status, day })
