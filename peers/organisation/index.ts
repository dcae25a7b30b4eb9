import type { Area } from '../kernel/area'
import { enterpriseEndpoints } from './enterprise'
import { seedOrganisation } from './seed'
import { staffEndpoints } from './staffChoices'
import { storeSettingEndpoints } from './store-settings/endpoints'
import { seedStoreSettings } from './store-settings/records'

export const organisation: Area = {
  name: 'organisation',
  seeds: { people: seedOrganisation, storeSettings: seedStoreSettings },
  endpoints: { storeApi: [...staffEndpoints, ...storeSettingEndpoints, ...enterpriseEndpoints] },
}
