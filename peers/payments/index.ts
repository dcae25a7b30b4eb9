import type { Area } from '../common/area'
import { cardEndpoints, cardTemplateEndpoint, seedReturnVisits } from './cards'
import { earlyPaymentEndpoints } from './earlyPayments'
import { guestPaymentEndpoints } from './guestPayments'
import { latePaymentEndpoints } from './latePayments'
import { paymentsMenu } from './menu'
import { middlePaymentEndpoints } from './middlePayments'
import { paidLineEndpoints } from './paidLines'
import { payMethodEndpoints } from './payMethods'
import { refundEndpoints } from './refunds'
import { seedPayments } from './seed'
import { servicePaymentEndpoints } from './servicePayments'
import { seedSplitSettings, splitEndpoints } from './splitSettings'
import { tradeInfoEndpoints } from './tradeInfo'

export const payments: Area = {
  name: 'payments',
  seeds: { flows: seedPayments, splitSettings: seedSplitSettings, returnVisits: seedReturnVisits },
  menu: paymentsMenu,
  endpoints: {
    erpApi: [
      ...guestPaymentEndpoints,
      ...refundEndpoints,
      ...cardEndpoints,
      ...tradeInfoEndpoints,
      ...payMethodEndpoints,
      ...splitEndpoints,
      ...earlyPaymentEndpoints,
      ...paidLineEndpoints,
      ...middlePaymentEndpoints,
      ...servicePaymentEndpoints,
      ...latePaymentEndpoints,
    ],
    openPlatform: [cardTemplateEndpoint],
  },
}
