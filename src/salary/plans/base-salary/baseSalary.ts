import { omit } from '@/core/helpers/omit'
import { figureTypes } from '@facts/salary'
import { isStepped, salaryTypes } from '../planKinds'
import { areFilled, blankStandard, isPercentage, signs, measureOf } from '../standard'
import type { BaseSalary, BaseStep, StoredBaseSalary } from './baseSalaries.api'

export const baseTypes = salaryTypes('底薪')

export const blankBaseSalary = (): BaseSalary => ({
  id: '',
  roleId: '',
  salaryType: 0,
  baseSalary: '',
  countType: '',
  welfareSalary: '',
  remark: '',
  baseSalaryPlans: [],
})

export function formOf(stored: StoredBaseSalary): BaseSalary {
  const { id, roleId, salaryType, baseSalary, countType, welfareSalary, remark, baseSalaryPlans } = stored
  return {
    id,
    roleId,
    salaryType,
    baseSalary: isStepped(stored) ? '' : (baseSalary ?? ''),
    countType: countType ?? '',
    welfareSalary: welfareSalary ?? '',
    remark: remark ?? '',
    baseSalaryPlans: baseSalaryPlans ?? [],
  }
}

export const sentOf = (form: BaseSalary): Partial<BaseSalary> =>
  isStepped(form) ? omit(form, 'baseSalary') : omit(form, 'countType', 'baseSalaryPlans')

const blankStep = (): BaseStep => ({ ...blankStandard(), symbol: 1, baseSalary: '' })
export const nextStep = (last = blankStep()): BaseStep => ({ ...blankStep(), ...measureOf(last) })

const isComplete = ({ stepId, compareValue, baseSalary }: BaseStep) => areFilled(stepId, compareValue, baseSalary)
export const faultOfStep = (step: BaseStep) => (isComplete(step) ? undefined : '请先完善上一条阶梯，再添加新的阶梯')

export function faultOf(salary: BaseSalary) {
  const { roleId, baseSalary, countType, baseSalaryPlans } = salary
  if (!areFilled(roleId)) return '请选择角色'
  if (!isStepped(salary)) return areFilled(baseSalary) ? undefined : '请输入基本工资'
  if (!baseSalaryPlans.every(isComplete)) return '阶梯有数据为空，请完善以后再进行保存'
  const needsCount = baseSalaryPlans[0]?.stepType === figureTypes.money
  return needsCount && !areFilled(countType) ? '统计方式不能为空' : undefined
}

/** In one line, for choices: "固定底薪 4000 元，福利 300 元（试用期）" */
export function baseSalaryText(stored: StoredBaseSalary) {
  const { salaryType, baseSalary, baseSalaryPlans, welfareSalary, remark } = stored
  const steps = (baseSalaryPlans ?? []).map(
    (step) =>
      `${step.stepName}${signs.text(step.symbol)}${step.compareValue}${isPercentage(step) ? '%' : ''}：${step.baseSalary} 元`,
  )
  const base = isStepped(stored) ? steps.join('，') : `${baseSalary ?? 0} 元`
  const welfare = Number(welfareSalary) ? `，福利 ${welfareSalary} 元` : ''
  return `${baseTypes.text(salaryType)} ${base}${welfare}${remark ? `（${remark}）` : ''}`
}
