import type { Area } from '../../common/area'
import { miniAppPage } from '../registerPages'
import { miniAppEndpoints } from './endpoints'
import { seedMiniApps } from './seed'

/** Mini-programs of the stores and their audits. */
export const miniPrograms: Area = {
  name: 'miniPrograms',
  seeds: { miniApps: seedMiniApps },
  menu: [{ directory: '平台运营', name: '小程序管理', url: miniAppPage, roles: 'operator' }],
  endpoints: { groupOrderSystem: miniAppEndpoints },
}
