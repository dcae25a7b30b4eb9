import type { Area } from '../../common/area'
import { performanceColumns, performanceColumnType } from './columns'
import { correctionEndpoints } from './corrections'
import { performanceListEndpoints } from './lists'
import { performanceMenu } from './menu'
import { pieceworkColumns, pieceworkColumnType, pieceworkEndpoints } from './piecework'
import { seedShares } from './seed'
import { splitEditorEndpoints } from './splits'

/** Whose work the money was, and how it is shared; piecework. */
export const performance: Area = {
  name: 'performance',
  seeds: { shares: seedShares },
  menu: performanceMenu,
  columns: { erpApi: { [performanceColumnType]: performanceColumns, [pieceworkColumnType]: pieceworkColumns } },
  endpoints: {
    erpApi: [...performanceListEndpoints, ...correctionEndpoints, ...splitEditorEndpoints, ...pieceworkEndpoints],
  },
}
