import { crmApi } from '@/common/apis'

export type DayCount = 'orderDays' | 'marryDays' | 'expectedDays' | 'birthDays'

/** The types are ids of service types, their codes the business kinds. A count without a value isn't used. */
export interface RuleForm extends Partial<Record<DayCount, number | '' | null>> {
  id: number | ''
  originalType: number | ''
  originalTypeCode: number | ''
  targetType: number | ''
  targetTypeCode: number | ''
  status: number
}

export interface GrowthRule extends RuleForm {
  originalTypeName: string
  targetTypeName: string
}

/** A service type and those into which it may grow. Here the types are business kinds. */
interface GrowthSource {
  id: number
  originalType: number
  originalName: string
  targetList: { id: number; targetType: number; targetName: string }[] | null
}

const path = '/stage/grow/rule/'

export const loadSources = () => crmApi.anyCode.get<GrowthSource[]>(`${path}serviceType`)
export const loadRules = () => crmApi.anyCode.get<GrowthRule[]>(`${path}list`)
export const saveRule = (rule: RuleForm, okText?: string) => crmApi.post(`${path}save`, rule, { okText })
export const deleteRule = ({ id }: GrowthRule) => crmApi.get(`${path}delete/${id}`)
