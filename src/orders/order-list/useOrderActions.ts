import { computed } from 'vue'
import type { OrderRow } from '@/common/order-lists'
import { remarkSteps, useRemarks } from '@/common/remarks'
import { runAction, useAnswer, useRowMenu } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { useEarlyPayment } from '@/payments'
import { loadChargeBackInfo } from '../charge-back/chargeBack.api'
import { useRephotograph } from '../rephotograph/useRephotograph'
import { deleteOrder } from './orderList.api'

export interface RowAction {
  text: string
  /** The user needs one of these. */
  rights?: string[]
  isDanger?: boolean
  run: (row: OrderRow) => unknown
}

/** The room that these buttons take in a row. */
export const widthOf = (actions: RowAction[]) => actions.reduce((width, { text }) => width + text.length * 14 + 16, 24)

/** What can be done with a row: its buttons, and the menu of a right click. */
export function useOrderActions(can: (flag: string) => boolean, reload: () => unknown) {
  const showRemarks = useRemarks()
  const rephotograph = useRephotograph(remarkSteps.orderList)
  const openChargeBack = useAnswer(() => import('../charge-back/ChargeBackDialog.vue'))
  const takeEarlyPayment = useEarlyPayment()
  const showRowMenu = useRowMenu()

  /** For dialogs in which money may move, however they are closed. */
  const thenReload = (open: (row: OrderRow) => Promise<unknown>) => async (row: OrderRow) => {
    await open(row)
    await reload()
  }

  async function chargeBack(row: OrderRow) {
    const result = await whileBusy(() => loadChargeBackInfo(row))
    if (result.ok) await thenReload(() => openChargeBack({ row, info: result.data }))(row)
  }

  const ofAll: RowAction[] = [
    { text: '备注', run: (row) => showRemarks({ row, status: remarkSteps.orderList }) },
    {
      text: '删除',
      rights: ['orderManage_delete'],
      isDanger: true,
      run: (row) => runAction({ send: () => deleteOrder(row), okText: true, after: reload }),
    },
  ]
  const ofShootings: RowAction[] = [
    ...ofAll,
    { text: '重拍', rights: ['orderManage_rephotograph'], run: async (row) => (await rephotograph(row)) && reload() },
    { text: '退单', run: chargeBack },
  ]
  const inMenu: RowAction[] = [
    {
      text: '前期收款',
      run: thenReload(({ orderId, growNum }) => takeEarlyPayment({ orderId, growNum, fromOrderList: true })),
    },
  ]

  const permitted = (actions: RowAction[]) => actions.filter(({ rights }) => rights?.some(can) ?? true)
  return {
    ofShootings: computed(() => permitted(ofShootings)),
    ofServices: computed(() => permitted(ofAll)),
    showMenu: (row: OrderRow, event: MouseEvent) =>
      showRowMenu(
        event,
        permitted(inMenu).map(({ text, run }) => ({ text, run: () => run(row) })),
      ),
  }
}
