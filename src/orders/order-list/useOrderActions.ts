import { useRouter } from 'vue-router'
import { orderDetailRights as detailRights, whyNotOpen } from '@/common/order-detail/whyNotOpen'
import { handOver, isServiceOrder, roundKeyOf, type OrderRow } from '@/common/order-lists'
import { remarkSteps, useRemarks } from '@/common/remarks'
import { useArrangements } from '@/common/rounds'
import { lossOfAll, runDelete, useAnswer, useRowMenu, type Loss } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isPermitted, type RowAction } from '@/core/grid'
import { moneyText } from '@/core/helpers/numbers'
import { whileBusy } from '@/core/presses'
import { useEarlyPayment, useLatePayment } from '@/payments'
import { useOrderPrint } from '@/printing'
import type { KnownRight } from '@facts/rights'
import { isLastRound, loadChargeBackInfo, whyNotSingly } from '../charge-back/chargeBack.api'
import { useOrderDetail } from '../openOrderDetail'
import { orderLinkOf, toLookAt } from '../orderLink'
import { useRephotograph } from '../rephotograph/useRephotograph'
import { deleteOrder, loadReceived, wholeServiceRow } from './orderList.api'

type OrderAction = RowAction<OrderRow> & { text: string }

/** Money that was taken stays in the books without its order: whoever deletes one knows of it. Whether it may go says the service. */
async function lossWith(row: OrderRow): Loss {
  const received = await loadReceived(row)
  if (received === undefined) return lossOfAll([], '暂时查不到该订单是否已收款。')
  return lossOfAll([], Number(received) > 0 && `该订单已收款 ${moneyText(received)} 元。`)
}
const deletionQuestion = ({ orderNum, takePhotoNum }: OrderRow) =>
  `确定删除订单 ${orderNum}${takePhotoNum > 1 ? ` 的全部${takePhotoNum}次拍摄` : ' '}吗？删除后可在订单回收站恢复。`

/** What can be done with a row: its buttons, and the menu of a right click. */
export function useOrderActions(reload: () => unknown) {
  const openOrderDetail = useOrderDetail()
  const openOrderForm = useOrderPrint()
  const showRemarks = useRemarks()
  const rephotograph = useRephotograph(remarkSteps.orderList)
  const openChargeBack = useAnswer(() => import('../charge-back/ChargeBackDialog.vue'))
  const editProducts = useAnswer(() => import('../order-editor/PriceAndProductsDialog.vue'))
  const takeEarlyPayment = useEarlyPayment()
  const takeLatePayment = useLatePayment()
  const showArrangements = useArrangements()
  const showRowMenu = useRowMenu()
  const router = useRouter()

  /** For dialogs in which money may move, however they are closed. */
  const thenReload = (open: (row: OrderRow) => Promise<unknown>) => async (row: OrderRow) => {
    await open(row)
    await reload()
  }

  async function chargeBack(row: OrderRow) {
    const result = await whileBusy(() => loadChargeBackInfo(row))
    if (!result.ok) return
    const obstacle = isLastRound(row, result.data) ? undefined : await whileBusy(whyNotSingly)
    if (obstacle) return void toast.warning(obstacle)
    await thenReload(() => openChargeBack({ row, info: result.data }))(row)
  }

  function editor(text: string, path: string, right: readonly KnownRight[], more: object = {}): OrderAction {
    async function run(row: OrderRow) {
      if (!(await mayOpen(row))) return
      handOver(row)
      await router.push({ path, query: { ...orderLinkOf(row), ...more } })
    }
    return { text, right, run }
  }

  const whole = async (row: OrderRow) => (isServiceOrder(row) ? whileBusy(() => wholeServiceRow(row)) : row)

  async function mayOpen(row: OrderRow) {
    // most rows tell enough
    const refusal = whyNotOpen(row) && whyNotOpen(await whole(row))
    if (refusal) toast.warning(refusal)
    return !refusal
  }

  const showDetail = async (row: OrderRow) => (await mayOpen(row)) && openOrderDetail(row)

  const edit = editor('编辑订单', '/orderDetails', detailRights)
  const takeEarly: OrderAction = {
    text: '前期收款',
    right: 'theGuestPayment_beforePay',
    run: thenReload((row) => takeEarlyPayment({ orderId: row.orderId, fromOrderList: true })),
  }
  const takeLate: OrderAction = {
    text: '加挑收款',
    right: 'theGuestPayment_afterPay',
    isSeldom: true,
    run: thenReload((row) => takeLatePayment({ ...roundKeyOf(row), fromOrderList: true })),
  }
  const editPrice: OrderAction = {
    text: '改价格和产品',
    right: 'orderManage_orderInfoEdit',
    isSeldom: true,
    run: async (row) => (await mayOpen(row)) && (await editProducts({ row })) && reload(),
  }

  const ofAll: OrderAction[] = [
    { text: '打印订单', isSeldom: true, run: async (row) => openOrderForm(await whole(row)) },
    { text: '详细', isSeldom: true, right: detailRights, run: showDetail },
    {
      text: '备注',
      isSeldom: true,
      run: async (row) => showRemarks({ row: await whole(row), status: remarkSteps.orderList }),
    },
    {
      text: '删除',
      right: 'orderManage_delete',
      isSeldom: true,
      isDanger: true,
      run: (row) =>
        runDelete({
          loss: () => lossWith(row),
          isMoney: true,
          ask: deletionQuestion(row),
          send: () => deleteOrder(row),
          okText: true,
          after: reload,
        }),
    },
  ]
  const ofShootings: OrderAction[] = [
    edit,
    takeEarly,
    takeLate,
    editPrice,
    ...ofAll,
    {
      text: '重拍',
      right: 'orderManage_rephotograph',
      isSeldom: true,
      run: async (row) => (await rephotograph(row)) && reload(),
    },
    { text: '退单', isSeldom: true, run: chargeBack },
  ]
  const inMenu: OrderAction[] = [
    edit,
    editor('修改客户与套系', '/orderCustomers', detailRights),
    editor('查看订单', '/orderDetails', detailRights, toLookAt),
    takeEarly,
    takeLate,
    editPrice,
  ]

  return {
    ofShootings,
    ofServices: ofAll,
    showDetail,
    showArrangements: (row: OrderRow) => showArrangements({ round: roundKeyOf(row) }),
    showMenu: (row: OrderRow, event: MouseEvent) =>
      showRowMenu(
        event,
        inMenu.filter((action) => isPermitted(action)).map(({ text, run }) => ({ text, run: () => run(row) })),
      ),
  }
}
