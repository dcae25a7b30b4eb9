import { computed, shallowRef } from 'vue'
import {
  blankOrderQuery,
  columnRoles,
  productionStates,
  serviceKinds,
  useOrderList,
  type OrderQuery,
} from '@/common/order-lists'
import { moneyOwed } from '@/common/product-progress'
import { runAction } from '@/core/blocks'
import { tickColumn, type ColumnKinds } from '@/core/grid'
import { mapData } from '@/core/request'
import { pickupStep } from '@facts/codes'
import { columnTypes, countOrders, takeWithoutProducts, withBlankFlag, type Counts, type PickupRow } from './pickup.api'
import { pickupCells } from './pickupCells'

/** The chip of the rounds that have no products. */
export const withoutProducts = 24

const searchDefaults = {
  timeType: 11,
  timeType2: 9,
  clerkType: columnRoles.sendedName,
  storeTypeId: '9',
  step: pickupStep,
}
const ownSearch = () => ({
  orderTypes: [] as number[],
  orderStatus: [] as number[],
  sendProductStatus: '' as number | '',
  hasProducts: '',
})

function asSent(query: object): object {
  const blank = { ...blankOrderQuery(searchDefaults), ...ownSearch() }
  // whichever stores are chosen
  return withBlankFlag(query, { ...blank, storeIds: (query as OrderQuery).storeIds })
}

/** The list with a row for each round. */
export function useOrderTab(when: () => boolean) {
  const orders = useOrderList<PickupRow, ReturnType<typeof ownSearch>, 'actions', Counts>({
    columnType: columnTypes.orders,
    ...searchDefaults,
    ownSearch,
    states: productionStates,
    todos: { droppedBy: 'search' },
    asSent,
    counts: (query) => countOrders(asSent(query)),
    when,
    first: [tickColumn],
    kinds: pickupCells as ColumnKinds<PickupRow>,
    filters: { orderType: { options: serviceKinds.options, field: 'orderTypes' } },
  })
  const { list } = orders
  const ticked = shallowRef<PickupRow[]>([])

  return {
    ...orders,
    ticked,
    chip: computed(() => (list.query.hasProducts === '0' ? withoutProducts : list.query.sendProductStatus)),
    showsEmptyOrders: computed(() => list.searched?.hasProducts === '0'),
    chooseChip(chip: number | '') {
      const isEmpty = chip === withoutProducts
      Object.assign(list.query, { hasProducts: isEmpty ? '0' : '', sendProductStatus: isEmpty ? '' : chip })
      return orders.chooseTodo(null)
    },
    takeEmpty() {
      const chosen = ticked.value
      return runAction({
        check: () => (chosen.length ? undefined : '请选择订单'),
        loss: async () => mapData(await moneyOwed(chosen), (owed) => owed && `${owed}。`),
        isMoney: true,
        ask: '确定要无产品取件?',
        declinedText: '已取消',
        send: () => takeWithoutProducts(chosen),
        okText: '成功',
        after: list.reload,
      })
    },
  }
}
