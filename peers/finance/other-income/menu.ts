import { incomePage } from '../../common/callers'
import type { Page } from '../../common/page'

export const otherIncomeMenu: Page = {
  directory: '财务',
  name: '其他收支',
  url: incomePage,
  roles: ['前台', '财务'],
  buttons: {
    expenditure: { name: '其他支出', roles: ['前台', '财务'] },
    beforePay: '收款',
    'otherexpenses:refund': { name: '退款', roles: ['财务'] },
    Edit: { name: '修改支出', roles: ['财务'] },
    otherdelet: { name: '删除', roles: ['财务'] },
    otherPaymentEdit: { name: '修改收款', roles: ['财务'] },
    beforeDeletePay: { name: '删除收款', roles: ['财务'] },
  },
}

export const incomeRights = {
  expenses: 'otherexpenses_expenditure',
  collect: 'otherexpenses_beforePay',
  refund: 'otherexpenses_otherexpenses:refund',
  changeExpense: 'otherexpenses_Edit',
  delete: 'otherexpenses_otherdelet',
  changeCollection: 'otherexpenses_otherPaymentEdit',
  deleteCollection: 'otherexpenses_beforeDeletePay',
}
