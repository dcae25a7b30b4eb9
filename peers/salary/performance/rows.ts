import type { PerformanceRow } from '../../../src/salary/performance/performance.api'
import { businessTypes } from '../../common/catalogue/serviceTypes'
import { liveRoundsOf } from '../../common/orders/records'
import { balanceOf } from '../../common/payments/balances'
import { moneyKinds, payerOf } from '../../figures/money'
import { statusOf } from '../../finance/journal/rows'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { isSharedByHand, type SharedMoney } from './findShared'

const amountText = (cents: number) => yuan(cents).toFixed(2)

/** Who earns how much of it, as far as the user sees them. */
export function sharedRow(studio: Studio, { line, shares }: SharedMoney): PerformanceRow {
  const { collection } = studio
  const { flow, order, kind, amount } = line
  const customer = collection('customers').find(line.customerId)
  const services = flow.orderServices.flatMap(({ serviceId }) => collection('orderServices').find(serviceId) ?? [])
  return {
    flowId: flow.id,
    serviceId: services[0]?.id ?? '',
    storeId: flow.storeId,
    storeName: collection('stores').find(flow.storeId)?.name ?? '',
    orderNum: order?.orderNum ?? '',
    customerName: payerOf(studio, line).name,
    channelName: collection('channels').find(customer?.channelId)?.channelName ?? '',
    collectionType: moneyKinds[kind].text,
    status: statusOf(line),
    payee: flow.payee,
    received: yuan(amount),
    payMethod: flow.payMethod,
    paymentTime: flow.paymentTime,
    remark: flow.remark,
    seryName: order?.seryName ?? '',
    serviceTypeName: collection('serviceTypes').find(order?.serviceTypeId)?.serviceName ?? '',
    businessName: businessTypes.find(({ serviceType }) => serviceType === order?.serviceType)?.serviceName ?? '',
    serviceName: services.map(({ productName }) => productName).join('、'),
    serviceReceiptPrice: services.length ? sumOf(services, ({ productPrice }) => productPrice) : '',
    // a deleted order has no rounds left
    growNum: order ? `${flow.growNum}/${Math.max(flow.growNum, liveRoundsOf(studio, order.id).length)}` : '',
    arrears: order ? balanceOf(studio, order.id, flow.growNum).total.arrears : 0,
    auditStatus: flow.auditStatus,
    achievementType: isSharedByHand(line) ? 2 : 0,
    achievementInfo: shares.map((one) => `${one.share.clerkName}:${amountText(one.amount)}`).join(';'),
    achievementAmount: yuan(sumOf(shares, (one) => one.amount)),
    allocatedAt:
      shares
        .map(({ time }) => time)
        .toSorted()
        .at(-1) ?? '',
  }
}
