/** Where customers stand follows from other records, too: tests ask for it as the demo studio does. */
export { customersNow, withStatus } from '../peers/customers/withStatus'
export type { Customer as StandingCustomer } from '../peers/common/customers/customer'
