import type { Area } from '../../common/area'
import { followUpEndpoints } from './followUps'
import { performanceEndpoints } from './performanceReport'
import { productReportEndpoints } from './productReports'
import { sheetEndpoint } from './reportRoutes'
import { saleReportEndpoint } from './saleReport'
import { seedFollowUps, seedStoreProfiles } from './seed'
import { serviceReportEndpoint } from './serviceReport'
import { storeCountEndpoints } from './storeCounts'
import { storeDataEndpoints } from './storeData'

export type * from './records'

/** Dashboard and reports over all stores. */
export const operatorReports: Area = {
  name: 'operatorReports',
  seeds: { profiles: seedStoreProfiles, followUps: seedFollowUps },
  menu: [
    { directory: '平台运营', name: '门店服务报表', url: '/storeServiceReport', roles: 'operator' },
    { directory: '平台运营', name: '销售分析', url: '/saleAnalysis', roles: 'operator' },
    { directory: '平台运营', name: '业绩与产品报表', url: '/serverReportMore', roles: 'operator' },
    { directory: '平台运营', name: '产品使用报表', url: '/operatorMore', roles: 'operator' },
  ],
  endpoints: {
    storeApi: storeCountEndpoints,
    openPlatform: [
      ...performanceEndpoints,
      ...productReportEndpoints,
      sheetEndpoint,
      serviceReportEndpoint,
      saleReportEndpoint,
      ...followUpEndpoints,
      ...storeDataEndpoints,
    ],
  },
}
