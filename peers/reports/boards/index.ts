import type { Area } from '../../common/area'
import { overviewPage } from '../../common/callers'
import { bossEndpoints } from './boss'
import { decisionEndpoints } from './decisions/endpoints'
import { decisionRights } from './decisions/rights'
import { boardsPage, decisionsPage } from './pages'
import { productionEndpoints } from './production'
import { ratioEndpoints } from './ratios'

/** The boards and the analysis of decisions. */
export const boards: Area = {
  name: 'boards',
  menu: [
    { directory: '报表', name: '管理看板', url: boardsPage, roles: ['财务'] },
    { directory: '报表', name: '门店概览', url: overviewPage, roles: ['财务'] },
    { directory: '报表', name: '决策分析', url: decisionsPage, roles: ['财务'], buttons: decisionRights },
  ],
  endpoints: { storeApi: [...bossEndpoints, ...ratioEndpoints, ...productionEndpoints, ...decisionEndpoints] },
}
