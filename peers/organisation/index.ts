import type { Area } from '../common/area'
import { seedStoreSettings } from '../common/organisation/storeSettings'
import { organisationMenu } from './menu'
import { menuEntryEndpoints } from './menu-entries/endpoints'
import { roleEndpoints } from './roles/endpoints'
import { seedOrganisation, seedOwnRights } from './seed'
import { staffChoiceEndpoints } from './staff/choices'
import { staffEndpoints } from './staff/endpoints'
import { staffListEndpoints } from './staff/lists'
import { staffRightEndpoints } from './staff/rights'
import { storeSettingEndpoints } from './store-settings/endpoints'
import { deviceEndpoints } from './stores/devices'
import { storeEndpoints } from './stores/endpoints'
import { showActivityEndpoint, storeInformationEndpoints } from './stores/information'
import { introductionEndpoints } from './stores/introduction'
import { moduleShareEndpoints } from './stores/moduleShares'
import { seedStoreDetails } from './stores/seed'
import { unitEndpoints } from './units'

export const organisation: Area = {
  name: 'organisation',
  seeds: {
    people: seedOrganisation,
    ownRights: seedOwnRights,
    storeSettings: seedStoreSettings,
    storeDetails: seedStoreDetails,
  },
  menu: organisationMenu,
  endpoints: {
    storeApi: [
      ...staffChoiceEndpoints,
      ...staffListEndpoints,
      ...staffEndpoints,
      ...staffRightEndpoints,
      ...unitEndpoints,
      ...roleEndpoints,
      ...menuEntryEndpoints,
      ...storeEndpoints,
      ...storeInformationEndpoints,
      ...deviceEndpoints,
      ...introductionEndpoints,
      ...moduleShareEndpoints,
      ...storeSettingEndpoints,
    ],
    openPlatform: [showActivityEndpoint],
  },
}
