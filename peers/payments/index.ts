import type { Area } from '../kernel/area'
import { earlyPaymentEndpoints } from './earlyPayments'
import { guestPaymentColumns, guestPaymentEndpoints } from './guestPayments'
import { latePaymentEndpoints } from './latePayments'
import { paymentsMenu } from './menu'
import { payMethodEndpoints } from './payMethods'
import { refundEndpoints } from './refunds'
import { seedPayments } from './seed'
import { seedSplitSettings, splitEndpoints } from './splitSettings'
import { tradeInfoEndpoints } from './tradeInfo'

export const payments: Area = {
  name: 'payments',
  seeds: { flows: seedPayments, splitSettings: seedSplitSettings },
  menu: paymentsMenu,
  columns: { erpApi: { 13: guestPaymentColumns } },
  endpoints: {
    erpApi: [
      ...guestPaymentEndpoints,
      ...refundEndpoints,
      ...tradeInfoEndpoints,
      ...payMethodEndpoints,
      ...splitEndpoints,
      ...earlyPaymentEndpoints,
      ...latePaymentEndpoints,
    ],
  },
}
