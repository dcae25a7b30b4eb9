import { markRaw } from 'vue'
import type { ColumnFilter } from '@/core/grid'
import GroupStaffFilter from './GroupStaffFilter.vue'
import { lastPickedPeople, lastStaffChoice } from './memory'
import OrganisationFilter from './OrganisationFilter.vue'

/**
 * A header filter over the staff of all stores of the group. It chooses their ids, or their names `byName`; `perColumn`
 * is for lists that are filtered by several columns of staff at once.
 */
export const groupStaffFilter = (options: { byName?: boolean; perColumn?: boolean } = {}): ColumnFilter => ({
  panel: markRaw(GroupStaffFilter),
  panelProps: options,
  forget: (path, field) => lastStaffChoice(path, field, options.perColumn).remove(),
})

/** A header filter that chooses the ids of staff from the organisation tree. */
export const organisationFilter = (): ColumnFilter => ({
  panel: markRaw(OrganisationFilter),
  forget: (path, field) => lastPickedPeople(path, field).remove(),
})
