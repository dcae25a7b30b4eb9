import { figureTypes } from '@facts/salary'
import { areFilled } from '../standard'
import type { CommissionPlan, PlanItem } from './commissionPlans.api'

export type CommissionForm = Required<CommissionPlan> & { salaryPlanItems: PlanItem[] }

export const paysByMoney = ({ type }: PlanItem) => Number(type) === figureTypes.money

export const nextItem = (): PlanItem => ({
  commissionId: '',
  stepId: '',
  stepName: '',
  type: String(figureTypes.money),
  achievementId: '',
  pieceId: '',
  salaryPlanAttaches: [],
})

const blank: CommissionPlan = { id: '', roleId: '', planName: '', salaryPlanItems: null }
export const formOf = (plan = blank): CommissionForm => ({
  ...plan,
  countType: plan.countType ?? '',
  fullAmountId: plan.fullAmountId || '',
  fullAmountName: plan.fullAmountName ?? '',
  salaryPlanItems: plan.salaryPlanItems?.length ? plan.salaryPlanItems : [nextItem()],
})

const isComplete = (item: PlanItem) =>
  areFilled(item.stepId) && Boolean(paysByMoney(item) ? item.achievementId : item.pieceId)
export const faultOfItem = (item: PlanItem) => (isComplete(item) ? undefined : '请先完善上一条阶梯，再添加新的阶梯')

export function faultOf({ roleId, planName, countType, salaryPlanItems }: CommissionForm) {
  if (!areFilled(roleId)) return '角色分类不能为空，请选择一个角色'
  if (!planName) return '方案名称不能为空，请输入方案名称'
  if (salaryPlanItems.some(paysByMoney) && !areFilled(countType)) return '统计方式不能为空，请选择一条统计方式'
  const open = salaryPlanItems.findIndex((item) => !isComplete(item))
  return open < 0 ? undefined : `业绩方案${open + 1}有数据为空，请完善以后再进行保存`
}

/** An item has the plan of its own kind only, and its conditions know their item. */
export const sentOf = (form: CommissionForm): CommissionForm => ({
  ...form,
  salaryPlanItems: form.salaryPlanItems.map((item, index) => ({
    ...item,
    achievementId: paysByMoney(item) ? item.achievementId : '',
    pieceId: paysByMoney(item) ? '' : item.pieceId,
    salaryPlanAttaches: (item.salaryPlanAttaches ?? []).map((condition) => ({ ...condition, index })),
  })),
})
