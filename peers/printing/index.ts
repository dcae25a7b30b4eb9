import type { Area } from '../common/area'
import { exportEndpoints, seedExports } from './exports'
import { noticeEndpoints, seedNotices } from './notices'
import { orderFormEndpoints } from './orderForms'
import { productionSheetEndpoints } from './productionSheet'
import { seedSignatures } from './signatures'
import { voucherEndpoints } from './vouchers'
import { packageFileEndpoints } from './packages/files'
import { packageEndpoints, packagesMenu } from './packages/list'
import { seedPackages } from './packages/seed'

export const printing: Area = {
  name: 'printing',
  seeds: { exports: seedExports, packages: seedPackages, notices: seedNotices, signatures: seedSignatures },
  menu: packagesMenu,
  endpoints: {
    imageServer: packageFileEndpoints,
    storeApi: noticeEndpoints,
    erpApi: [
      ...voucherEndpoints,
      ...exportEndpoints,
      ...packageEndpoints,
      ...orderFormEndpoints,
      ...productionSheetEndpoints,
    ],
  },
}
