import { runAction } from '@/core/blocks'
import { serviceState, type Guest } from '../board/guest'
import { changeService, type ServiceStep } from './actions.api'

export const isServiceOver = ({ serviceStatus }: Guest) =>
  serviceStatus === serviceState.done || serviceStatus === serviceState.cancelled

/** Finishes, cancels or reopens a service. With money open, it can only be cancelled. */
export const stepService = (guest: Guest, step: ServiceStep, changed: () => unknown) =>
  runAction({
    check: () => (step !== 'cancel' && guest.arrears > 0 ? '当前订单有欠款，请先完成收款以后，再点击完成' : undefined),
    send: () => changeService(guest, step),
    okText: true,
    after: changed,
  })
