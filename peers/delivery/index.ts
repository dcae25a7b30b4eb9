import type { Area } from '../common/area'
import { batchEndpoints } from './batches'
import { boardEndpoints } from './board/lists'
import { boardMenu } from './board/menu'
import { seedBoardRounds, seedProcessPlans } from './board/seed'
import { processSettingEndpoints } from './board/settings'
import { pickupMenu } from './pickupMenu'
import { seedPickup } from './pickupSeed'
import { productListEndpoints } from './productListEndpoints'
import { progressEndpoints } from './progressEndpoints'
import { reworkRecordEndpoints, reworksMenu } from './reworkRecords'
import { sendOutEndpoints } from './sendOut'

export const delivery: Area = {
  name: 'delivery',
  seeds: { pickup: seedPickup, boardRounds: seedBoardRounds, processPlans: seedProcessPlans },
  menu: [...pickupMenu, boardMenu, reworksMenu],
  endpoints: {
    erpApi: [
      ...progressEndpoints,
      ...productListEndpoints,
      ...batchEndpoints,
      ...sendOutEndpoints,
      ...boardEndpoints,
      ...processSettingEndpoints,
      ...reworkRecordEndpoints,
    ],
  },
}
