import type { Area } from '../../common/area'
import { channelEndpoints } from './channels'
import { reasonEndpoints } from './reasons'
import { staffEndpoints } from './staff'

/** Where customers come from, and where they are lost. */
export const leadReports: Area = {
  name: 'leadReports',
  menu: [
    { directory: '报表', name: '渠道分析', url: '/channelAnalysis', roles: ['财务'] },
    { directory: '报表', name: '部门分析', url: '/departAnalysis', roles: ['财务'] },
    { directory: '报表', name: '客资原因分析', url: '/reasonAnalysis', roles: ['财务'] },
  ],
  endpoints: { crmApi: [...channelEndpoints, ...staffEndpoints, ...reasonEndpoints] },
}
