import type { Area } from '../kernel/area'
import { exportEndpoints, seedExports } from './exports'
import { voucherEndpoints } from './vouchers'

export const printing: Area = {
  name: 'printing',
  seeds: { exports: seedExports },
  endpoints: { erpApi: [...voucherEndpoints, ...exportEndpoints] },
}
