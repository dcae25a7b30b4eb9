import type { Area } from '../common/area'
import { arrangeWorkEndpoints } from './arrangeWork'
import { stageListsMenu } from './menu'
import { photoChangeEndpoints } from './photoChanges'
import { photoListEndpoints } from './photoLists'
import { remarkEndpoints, seedRemarks } from './remarks'
import { repairEndpoints } from './repairs'
import { resetEndpoints } from './resets'
import { schemeEndpoints, seedShootingSchemes, shootingEndpoints } from './shootings'
import { sourceCountEndpoints } from './sourceCounts'
import { stageRecordEndpoints } from './stageRecord'

export const stages: Area = {
  name: 'stages',
  seeds: { shootingSchemes: seedShootingSchemes, stageRemarks: seedRemarks },
  menu: stageListsMenu,
  endpoints: {
    erpApi: [
      ...remarkEndpoints,
      ...photoListEndpoints,
      ...photoChangeEndpoints,
      ...repairEndpoints,
      ...sourceCountEndpoints,
      ...stageRecordEndpoints,
      ...resetEndpoints,
      ...arrangeWorkEndpoints,
      ...shootingEndpoints,
    ],
    groupOrderSystem: schemeEndpoints,
  },
}
