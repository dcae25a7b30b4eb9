import { crmApi } from '@/common/apis'
import { dictTypes } from '../../choices'
import type { Customer } from '../../customer'
import { outcomeOf, visits, type Outcome, type Step } from './followSteps'

export const loadFollowTimes = () =>
  crmApi.anyCode.get<{ id: number; name?: string; value: string }[]>('/customer/follow/scope', undefined, {
    quiet: true,
  })

export type StepAnswer = { orderId?: number } | null

/** What was filled in for another outcome, and is no longer shown, stays behind. */
export function saveStep(customer: Customer, step: Step, siteId: number | '') {
  const asks = (part: Outcome['asks'][number]) => outcomeOf(customer, step)?.asks.includes(part)
  const arrivalTime = step.isArrival === visits.yes ? step.arrivalTime : ''
  return crmApi.post<StepAnswer>('/customer/operation', {
    customerId: customer.customerId,
    operator: customer.operation,
    operationType: step.operationType,
    uselessType: asks('useless') && step.uselessType === dictTypes.invalid ? 1 : 2,
    ...(asks('useless') && { uselessReason: step.uselessReason }),
    ...(asks('undecided') && { wdType: step.wdType, uncertainCause: step.uncertainCause }),
    ...(asks('followTime') && { followTime: step.followTime }),
    ...(asks('appointment') && { appointmentTime: `${step.appointmentDay} ${step.appointmentClock}:00` }),
    isArrival: step.isArrival,
    arrivalTime,
    firstArrivalTime: customer.firstArrivalTime || arrivalTime,
    activityAuditStatus: step.activityAuditStatus,
    activityOrderId: customer.activityOrderId,
    validStatus: step.validStatus,
    siteId,
    remark: step.remark,
    remarkImgList: step.pictures,
  })
}

const aboutAudit = ({ customerId, checkInfo }: Customer, { remark }: Step) => ({
  customerId,
  checkId: checkInfo?.checkId,
  checkResult: remark,
})

export const decideAudit = (customer: Customer, step: Step) =>
  crmApi.post('/customer/check', { ...aboutAudit(customer, step), checkStatus: step.checkStatus })

export const repealAudit = (customer: Customer, step: Step) =>
  crmApi.post('/customer/cancelCheck', aboutAudit(customer, step))
