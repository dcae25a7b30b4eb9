import type { Area } from '../kernel/area'
import { enterpriseEndpoints } from './enterprise'
import { organisationMenu } from './menu'
import { seedOrganisation, seedOwnRights } from './seed'
import { staffChoiceEndpoints } from './staff/choices'
import { staffListEndpoints } from './staff/lists'
import { storeEndpoints } from './stores/endpoints'
import { unitEndpoints } from './units'
import { storeSettingEndpoints } from './store-settings/endpoints'
import { seedStoreSettings } from './store-settings/records'

export const organisation: Area = {
  name: 'organisation',
  seeds: { people: seedOrganisation, ownRights: seedOwnRights, storeSettings: seedStoreSettings },
  menu: organisationMenu,
  endpoints: {
    storeApi: [
      ...staffChoiceEndpoints,
      ...staffListEndpoints,
      ...unitEndpoints,
      ...storeEndpoints,
      ...storeSettingEndpoints,
      ...enterpriseEndpoints,
    ],
  },
}
