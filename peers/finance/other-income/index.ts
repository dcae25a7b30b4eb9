import { listEndpoints } from './lists'
import { incomePaymentEndpoints } from './payments'
import { subjectEndpoints } from './subjects'

export { otherIncomeMenu } from './menu'
export { seedOtherIncome } from './seed'
export const otherIncomeEndpoints = [...listEndpoints, ...incomePaymentEndpoints, ...subjectEndpoints]
