import { planTypes } from '../../../facts/salary'
import type { SalaryCategory } from '../../common/salary/plans'
import type { Studio } from '../../kernel/records'

type Category = Pick<SalaryCategory, 'id' | 'storeId' | 'type'>

/** The plan of a category: each kind of category has one kind of plans. */
export const recordsOf = (type: number) => (type === planTypes.reward ? 'rewardPlans' : 'ratePlans')

const planOf = ({ collection }: Studio, { id: categoryId, type }: Category) =>
  type === planTypes.reward
    ? collection('rewardPlans').where({ categoryId })[0]
    : collection('ratePlans').where({ categoryId })[0]

/** The commission plans that pay by the plan of a category. */
export function usersOf(studio: Studio, category: Category) {
  const plan = planOf(studio, category)
  if (!plan) return []
  return studio
    .collection('commissionPlans')
    .where({ storeId: category.storeId })
    .filter(({ rewardPlanId, items }) =>
      category.type === planTypes.reward ? rewardPlanId === plan.id : items.some(({ planId }) => planId === plan.id),
    )
}

export const removePlansOf = (studio: Studio, category: Category) =>
  studio.collection(recordsOf(category.type)).remove(planOf(studio, category)?.id)
