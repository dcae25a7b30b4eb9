import { directions, isDefaultPlan, type Plan, type Rule, type StepKind, type StepKinds } from './processSettings.api'

const visits = ['选片', '精修看版', '设计看版']

const nameOf = (kinds: StepKind[], step: unknown) => kinds.find((kind) => kind.step === step)?.name ?? ''
const numberOf = (sent: unknown) => ((sent ?? '') === '' ? '' : Number(sent))

/** The rules of a plan among those that the service sent. Those that name no plan are the default one's. */
export const rulesOf = ({ id }: Plan, sent: Rule[] | null): Rule[] =>
  (sent ?? [])
    .filter(({ planId }) => (planId ? String(planId) === String(id) : isDefaultPlan(id)))
    .map((rule) => ({
      ...rule,
      planId: id,
      stepId1: numberOf(rule.stepId1),
      timeType: numberOf(rule.timeType),
      day: rule.day ?? '',
      stepId2: numberOf(rule.stepId2),
    }))

/** Only the day of a visit is known beforehand, so that work can be due before it. */
export const startsAtVisit = ({ stepId1 }: Rule, { startTypes }: StepKinds) =>
  visits.includes(nameOf(startTypes, stepId1))

/** What a rule can demand: before a visit what leads to it. What it demands now stays among them, if only to be read. */
export function endsOf({ stepId1, timeType, stepId2 }: Rule, { endTypes }: StepKinds): StepKind[] {
  function fits({ step }: StepKind) {
    if (stepId1 === '') return true
    return directions.is(timeType, 'before') ? step < stepId1 : step > stepId1
  }
  return endTypes
    .filter((kind) => fits(kind) || kind.step === stepId2)
    .map((kind) => (fits(kind) ? kind : { ...kind, disabled: true }))
}

/** Why a rule can't be saved. */
export function faultOf(rule: Rule, all: Rule[], { endTypes }: StepKinds) {
  if (rule.stepId1 === '') return '阶段1不能为空'
  if (rule.timeType === '') return '时间类型不能为空'
  if (rule.stepId2 === '') return '阶段2不能为空'
  const rivals = all.filter(({ day, stepId2 }) => day !== '' && stepId2 === rule.stepId2)
  return rivals.length > 1 ? `${nameOf(endTypes, rule.stepId2)}已经选过了` : undefined
}
