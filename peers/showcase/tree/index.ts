import type { Area } from '../../common/area'
import { counterDesigner, siteDesigner } from '../pages'
import { caseEndpoints } from './cases'
import { collectClassEndpoints } from './collectClasses'
import { collectingEndpoints } from './collecting'
import { homeEndpoints } from './home'
import { moduleEndpoints } from './modules'
import { seedCollecting, seedShowcases } from './seed'
import { uploadEndpoints } from './uploads'

export const showcaseTree: Area = {
  name: 'showcase',
  seeds: { showcases: seedShowcases, collecting: seedCollecting },
  menu: [
    { directory: '网店', name: '接单系统', url: counterDesigner, roles: [] },
    { directory: '网店', name: '微官网', url: siteDesigner, roles: [] },
  ],
  endpoints: {
    groupOrderSystem: [
      ...moduleEndpoints,
      ...caseEndpoints,
      ...homeEndpoints,
      ...collectClassEndpoints,
      ...collectingEndpoints,
      ...uploadEndpoints,
    ],
  },
}
