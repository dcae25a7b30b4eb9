import type { Area } from '../kernel/area'
import { exportEndpoints, seedExports } from './exports'
import { noticeEndpoints, seedNotices } from './notices'
import { orderFormEndpoints } from './orderForms'
import { productionSheetEndpoints } from './productionSheet'
import { seedSignatures } from './signatures'
import { voucherEndpoints } from './vouchers'

export const printing: Area = {
  name: 'printing',
  seeds: { exports: seedExports, notices: seedNotices, signatures: seedSignatures },
  endpoints: {
    storeApi: noticeEndpoints,
    erpApi: [...voucherEndpoints, ...exportEndpoints, ...orderFormEndpoints, ...productionSheetEndpoints],
  },
}
