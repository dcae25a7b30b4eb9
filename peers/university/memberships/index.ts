import type { Area } from '../../common/area'

/** What stores pay for the university. */
export const memberships: Area = {
  name: 'memberships',
}
