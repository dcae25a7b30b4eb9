import type { Area } from '../../common/area'
import { seedStoreProfiles } from './seed'

export type * from './records'

/** Dashboard and reports over all stores. */
export const operatorReports: Area = {
  name: 'operatorReports',
  seeds: { profiles: seedStoreProfiles },
}
