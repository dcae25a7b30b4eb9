import { yuan } from '../../kernel/money'
import { reportRoutes } from './reportRoutes'
import { storeFigures } from './storeFigures'

/** What the stores earn, and with what. */
export const performanceEndpoints = reportRoutes({
  list: 'findServicePerformanceReport',
  name: '业绩报表',
  figuresOf(studio, store, period) {
    const erp = storeFigures(studio, store, period, 'erp')
    const marketing = storeFigures(studio, store, period, 'marketing')
    return {
      ...erp,
      frontIncome: storeFigures(studio, store, period, 'front').income,
      activityIncome: marketing.income,
      activities: marketing.activities,
    }
  },
  row: (figures) => ({
    performanceTotal: yuan(figures.income),
    handselMoney: yuan(figures.earnest),
    fillingMoney: yuan(figures.rest),
    laterMoney: yuan(figures.addOn),
    totalAmount: yuan(figures.recharges),
    balance: yuan(figures.balance),
    sorvanePaidAmount: yuan(figures.frontIncome),
    payAmount: yuan(figures.activityIncome),
    activityCount: figures.activities,
  }),
  sums: (total) => ({
    sumPerformanceTotal: yuan(total.income),
    sumHandselMoney: yuan(total.earnest),
    sumFillingMoney: yuan(total.rest),
    sumLaterMoney: yuan(total.addOn),
    sumTotalAmount: yuan(total.recharges),
    sumBalance: yuan(total.balance),
  }),
  columns: {
    storeName: '门店名称',
    serviceName: '专属客服',
    performanceTotal: '总业绩',
    handselMoney: '订单定金',
    fillingMoney: '订单补款',
    laterMoney: '后期收入',
    totalAmount: '会员储值',
    balance: '卡内余额',
    sorvanePaidAmount: 'Sorvane门店业绩',
    payAmount: '营销活动业绩',
    activityCount: '活动数量',
  },
})
