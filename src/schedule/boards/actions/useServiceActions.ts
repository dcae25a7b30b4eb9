import { runAction, useAnswer } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import { serviceState, type Guest } from '../guest'
import { changeService, type ServiceStep } from './actions.api'

const isOver = ({ serviceStatus }: Guest) =>
  serviceStatus === serviceState.done || serviceStatus === serviceState.cancelled
const isOpen = (guest: Guest) => !isOver(guest)

/** What is done with a service: with money open, it can only be cancelled. */
export function useServiceActions(changed: () => unknown) {
  const step = (taken: ServiceStep) => (guest: Guest) =>
    runAction({
      check: () =>
        taken !== 'cancel' && guest.arrears > 0 ? '当前订单有欠款，请先完成收款以后，再点击完成' : undefined,
      send: () => changeService(guest, taken),
      okText: true,
      after: changed,
    })

  const askForTime = useAnswer(() => import('../../staff-panels/ServiceTimeDialog.vue'))
  async function move(service: Guest) {
    if (await askForTime({ service })) await changed()
  }

  const actions: RowAction<Guest>[] = [
    { text: '改期', shown: isOpen, run: move },
    { text: '完成', shown: isOpen, run: step('finish') },
    { text: '取消', shown: isOpen, isDanger: true, run: step('cancel') },
  ]
  const undo: RowAction<Guest> = { text: '撤销', shown: isOver, run: step('undo') }
  return { actions, undo }
}
