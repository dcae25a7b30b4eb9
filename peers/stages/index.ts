import type { Area } from '../kernel/area'
import { stageColumns } from './columns'
import { stageListsMenu } from './menu'
import { photoListEndpoints } from './photoLists'
import { remarkEndpoints } from './remarks'
import { resetEndpoints } from './resets'
import { schemeEndpoints, seedShootingSchemes, shootingEndpoints } from './shootings'
import { stageRecordEndpoints } from './stageRecord'

export const stages: Area = {
  name: 'stages',
  seeds: { shootingSchemes: seedShootingSchemes },
  menu: stageListsMenu,
  columns: { erpApi: stageColumns },
  endpoints: {
    erpApi: [
      ...remarkEndpoints,
      ...photoListEndpoints,
      ...stageRecordEndpoints,
      ...resetEndpoints,
      ...shootingEndpoints,
    ],
    groupOrderSystem: schemeEndpoints,
  },
}
