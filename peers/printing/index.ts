import type { Area } from '../common/area'
import { archiveFileEndpoints } from './archives/files'
import { archiveEndpoints, archivesMenu } from './archives/list'
import { seedArchives } from './archives/seed'
import { exportEndpoints, seedExports } from './exports'
import { noticeEndpoints, seedNotices } from './notices'
import { orderFormEndpoints } from './orderForms'
import { productionSheetEndpoints } from './productionSheet'
import { seedSignatures } from './signatures'
import { voucherEndpoints } from './vouchers'

export const printing: Area = {
  name: 'printing',
  // kept demo studios know the seeds by these names
  seeds: { exports: seedExports, packages: seedArchives, notices: seedNotices, signatures: seedSignatures },
  menu: archivesMenu,
  endpoints: {
    imageServer: archiveFileEndpoints,
    storeApi: noticeEndpoints,
    erpApi: [
      ...voucherEndpoints,
      ...exportEndpoints,
      ...archiveEndpoints,
      ...orderFormEndpoints,
      ...productionSheetEndpoints,
    ],
  },
}
