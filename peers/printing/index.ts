import type { Area } from '../kernel/area'
import { voucherEndpoints } from './vouchers'

export const printing: Area = {
  name: 'printing',
  endpoints: { erpApi: voucherEndpoints },
}
