import { columnTypes, expenseColumns, incomeColumns } from './columns'
import { listEndpoints } from './lists'
import { incomePaymentEndpoints } from './payments'
import { subjectEndpoints } from './subjects'

export { otherIncomeMenu } from './menu'
export { seedOtherIncome } from './seed'
export const otherIncomeEndpoints = [...listEndpoints, ...incomePaymentEndpoints, ...subjectEndpoints]
export const otherIncomeColumns = { [columnTypes.income]: incomeColumns, [columnTypes.expense]: expenseColumns }
