import type { Area } from '../../common/area'
import { membershipEndpoints, vipOrderPage } from './endpoints'
import { seedMemberships } from './seed'

/** What stores pay for the university. */
export const memberships: Area = {
  name: 'memberships',
  seeds: { memberships: seedMemberships },
  menu: [{ directory: '商学院', name: '商学院会员', url: vipOrderPage, roles: 'operator' }],
  endpoints: { openPlatform: membershipEndpoints },
}
