import { accountMoneyEndpoints } from './accountMoney'
import { payoutAccountEndpoints } from './payoutAccounts'
import { withdrawalEndpoints } from './withdrawals'

export { seedCapitalAccounts } from './seed'

/** By service. */
export const capitalEndpoints = {
  erpApi: accountMoneyEndpoints,
  storeApi: [...payoutAccountEndpoints, ...withdrawalEndpoints],
}
