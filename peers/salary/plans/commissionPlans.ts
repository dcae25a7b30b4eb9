import { figureTypes, planTypes } from '../../../facts/salary'
import type { CommissionPlan as Row } from '../../../src/salary/plans/commission-plans/commissionPlans.api'
import { own } from '../../common/organisation/access'
import type { CommissionPlan, Condition, PlanItem } from '../../common/salary/plans'
import { salaryItems } from '../../figures/salaryItems'
import { ok, refuse, route, type Answer, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { rolesOfStore } from '../../organisation/roles/offered'
import { plansPage } from './menu'
import { isStillPaid } from './salaries'
import { numbered } from './standards'

const itemNamed = (id: unknown) => salaryItems.find(({ stepId }) => stepId === Number(id))

export function commissionRow({ collection }: Studio, plan: Readonly<CommissionPlan>): Row {
  const { id, roleId, planName, countType, rewardPlanId, items } = plan
  const reward = collection('rewardPlans').find(rewardPlanId)
  return {
    id,
    roleId,
    planName,
    countType: countType || '',
    fullAmountId: reward?.id ?? '',
    fullAmountName: collection('salaryCategories').find(reward?.categoryId)?.categoryName ?? '',
    salaryPlanItems: items.map(({ id: itemId, stepId, planId, conditions }) => {
      const { stepName, stepType: type } = itemNamed(stepId)!
      const isMoney = type === figureTypes.money
      return {
        id: itemId,
        commissionId: id,
        stepId,
        stepName,
        type,
        achievementId: isMoney ? planId : '',
        pieceId: isMoney ? '' : planId,
        salaryPlanAttaches: conditions,
      }
    }),
  }
}

/** An item as it was sent; undefined without a plan of its own kind. */
function itemOf(call: Call, sent: Fields): PlanItem | undefined {
  const counted = itemNamed(sent.stepId)
  const isMoney = counted?.stepType === figureTypes.money
  const plan = own(call, 'ratePlans', isMoney ? sent.achievementId : sent.pieceId)
  const category = call.collection('salaryCategories').find(plan?.categoryId)
  if (!counted || !plan || category?.type !== (isMoney ? planTypes.performance : planTypes.pieces)) return undefined
  const conditions = ((sent.salaryPlanAttaches ?? []) as Condition[]).map(({ type, status, label, name }) => ({
    type: Number(type),
    status,
    label,
    name,
  }))
  return { id: Number(sent.id) || 0, stepId: counted.stepId, planId: plan.id, conditions }
}

function save(call: Call): Answer {
  const { body, store, collection } = call
  const edited = own(call, 'commissionPlans', body.id)
  if (body.id && !edited) return refuse('该提成方案不存在或已删除')
  const role = rolesOfStore(call, store.id).find(({ id }) => id === Number(body.roleId))
  if (!role) return refuse('角色分类不能为空，请选择一个角色')
  const planName = String(body.planName ?? '').trim()
  if (!planName) return refuse('方案名称不能为空，请输入方案名称')
  const namesake = collection('commissionPlans').where({ storeId: store.id, planName })[0]
  if (namesake && namesake !== edited) return refuse(`方案“${planName}”已存在`)
  const sent = ((body.salaryPlanItems ?? []) as Fields[]).map((item) => itemOf(call, item))
  const complete = sent.filter((item) => item !== undefined)
  if (!sent.length || complete.length < sent.length)
    return refuse(`业绩方案${sent.indexOf(undefined) + 1}有数据为空，请完善以后再进行保存`)
  // what isn't sent stays: an item is deleted by its own request
  const kept = (edited?.items ?? []).filter(({ id }) => !complete.some((item) => item.id === id))
  const items = numbered(
    [...complete, ...kept],
    collection('commissionPlans')
      .all()
      .flatMap((plan) => plan.items),
  )
  const countsMoney = items.some(({ stepId }) => itemNamed(stepId)?.stepType === figureTypes.money)
  const countType = Number(body.countType) || 0
  if (countsMoney && !countType) return refuse('统计方式不能为空，请选择一条统计方式')
  collection('commissionPlans').save({
    id: edited?.id,
    storeId: store.id,
    roleId: role.id,
    planName,
    countType,
    items,
    rewardPlanId: own(call, 'rewardPlans', body.fullAmountId)?.id ?? 0,
  } as CommissionPlan)
  return ok(null, '保存成功')
}

function remove(call: Call): Answer {
  const plan = own(call, 'commissionPlans', call.body.id)
  if (!plan) return refuse('该提成方案不存在或已删除')
  const users = call
    .collection('staffPlans')
    .where({ commissionId: plan.id })
    .map(({ clerkId }) => call.collection('clerks').find(clerkId)!)
    .filter(isStillPaid)
  if (users.length) return refuse(`${users.map(({ name }) => name).join('、')}关联了该方案，不能删除`)
  call.collection('commissionPlans').remove(plan.id)
  return ok(null, '删除成功')
}

function removeItem(call: Call): Answer {
  const plans = call.collection('commissionPlans')
  const itemId = Number(call.body.id)
  const plan = plans.where({ storeId: call.store.id }).find(({ items }) => items.some(({ id }) => id === itemId))
  if (!plan) return refuse('该业绩方案不存在或已删除')
  plans.patch(plan.id, { items: plan.items.filter(({ id }) => id !== itemId) })
  return ok(null, '删除成功')
}

export const commissionEndpoints = [
  route('post', 'salary/getCommissionPlans', plansPage, (call) => {
    const plans = call.collection('commissionPlans').where({ storeId: call.store.id }).toReversed()
    const found = filterRows(plans, call.body, { id: true, roleId: true })
    return ok(
      pageOf(
        found.map((plan) => commissionRow(call, plan)),
        call.body,
      ),
    )
  }),
  route('post', 'salary/saveCommissionPlan', plansPage, save),
  route('post', 'salary/deleteCommissionPlanById', plansPage, remove),
  route('post', 'salary/deleteCommissionPlanItemById', plansPage, removeItem),
]
