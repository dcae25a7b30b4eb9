import { shareEditors } from '../common/callers'
import type { Page } from '../common/page'

export const paymentsMenu: Page[] = [
  {
    directory: '财务',
    name: '客户收款',
    url: '/theGuestPayment',
    roles: ['前台', '门市', '选片师', '财务'],
    buttons: {
      beforePay: '前期收款',
      metaphasePay: '中期收款',
      afterPay: '后期收款',
      servicePay: '订单收款',
      refund: { name: '退款', roles: ['前台', '财务'] },
      backPay: { name: '退回押金', roles: ['前台', '财务'] },
      payxpenses_PaymentEdit: { name: '修改收款', roles: ['前台', '财务'] },
      deleteCollection: { name: '删除收款', roles: ['财务'] },
      serviceDeletePay: { name: '删除服务收款', roles: ['财务'] },
      deleteSevice: '删除服务产品',
      metaphasePay_productPrice: '修改中期产品价格',
      metaphasePay_productNum: '修改中期产品数量',
      metaphasePay_remark: '修改中期产品备注',
    },
  },
  {
    directory: '财务',
    name: '会员卡',
    url: '/memberList',
    roles: ['前台', '门市', '财务'],
    buttons: {
      dealCustomer_recharge: '充值',
      dealCustomer_refund: { name: '退款', roles: ['前台', '财务'] },
      dealCustomer_delete: { name: '删除', roles: ['前台', '财务'] },
      deleteMemberRecharge: { name: '删除充值记录', roles: ['财务'] },
    },
  },
  // its buttons ask for no rights
  { directory: '财务', name: '会员卡（简版）', url: '/memberCards', roles: ['财务'] },
]

export const paymentRights = {
  early: 'theGuestPayment_beforePay',
  middle: 'theGuestPayment_metaphasePay',
  late: 'theGuestPayment_afterPay',
  service: 'theGuestPayment_servicePay',
  refund: 'theGuestPayment_refund',
  depositReturn: 'theGuestPayment_backPay',
  correction: 'theGuestPayment_payxpenses_PaymentEdit',
  deletion: 'theGuestPayment_deleteCollection',
  serviceDeletion: 'theGuestPayment_serviceDeletePay',
  serviceLineDeletion: 'theGuestPayment_deleteSevice',
}
export const cardRights = {
  recharge: 'memberList_dealCustomer_recharge',
  refund: 'memberList_dealCustomer_refund',
  deletion: 'memberList_dealCustomer_delete',
  rechargeDeletion: 'memberList_deleteMemberRecharge',
}
/** Voiding a refund is one call, whatever it gave back. */
export const incomeRefund = 'otherexpenses_otherexpenses:refund'

/** Whoever holds one of these deletes payments of orders, from whichever list. */
export const deletionRights = [paymentRights.deletion, paymentRights.serviceDeletion]
/** Who earns from a payment is told to those who correct payments, or their shares. */
export const shareReaders = [paymentRights.correction, 'otherexpenses_otherPaymentEdit', shareEditors]
