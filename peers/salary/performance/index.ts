import type { Area } from '../../common/area'
import { correctionEndpoints } from './corrections'
import { performanceListEndpoints } from './lists'
import { performanceMenu } from './menu'
import { pieceworkEndpoints } from './piecework'
import { seedShares } from './seed'
import { splitEditorEndpoints } from './splits'

/** Whose work the money was, and how it is shared; piecework. */
export const performance: Area = {
  name: 'performance',
  seeds: { shares: seedShares },
  menu: performanceMenu,
  endpoints: {
    erpApi: [...performanceListEndpoints, ...correctionEndpoints, ...splitEditorEndpoints, ...pieceworkEndpoints],
  },
}
