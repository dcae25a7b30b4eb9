import { useList, withPresent } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { mapData } from '@/core/request'
import { loadAllPlans } from '../category-plans/categoryPlans.api'
import { planKinds, type PlanKind } from '../planKinds'

/** What commission plans are made of: the plans that were saved, of each kind. */
export function usePlanChoices() {
  const plansOf = (kind: PlanKind) =>
    useList(async () => mapData(await loadAllPlans(kind), ({ content }) => content.filter(({ id }) => id)))
  const lists = {
    [planKinds.performance.type]: plansOf(planKinds.performance),
    [planKinds.pieces.type]: plansOf(planKinds.pieces),
    [planKinds.reward.type]: plansOf(planKinds.reward),
  }
  const rowsOf = ({ type }: PlanKind) => lists[type].rows
  return {
    /** Plans of categories that are out of use can't be chosen anew. */
    optionsOf: (kind: PlanKind, present: unknown) =>
      withPresent(
        rowsOf(kind).map(({ id, categoryName, status }) => ({
          value: idFrom(id),
          label: categoryName,
          disabled: status === 0 && id !== present,
        })),
        present,
      ),
    nameOf: (kind: PlanKind, plan: unknown) => rowsOf(kind).find(({ id }) => id === plan)?.categoryName ?? '',
    refresh: () => Promise.all(Object.values(lists).map((list) => list.refresh())),
  }
}
export type PlanChoices = ReturnType<typeof usePlanChoices>
