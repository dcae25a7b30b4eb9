import { isOperator } from '@/common/roles'
import { signedInUser } from '@/common/session'
import { useAnswer } from '@/core/blocks'
import { ruledBy, type RowAction } from '@/core/grid'
import { whileBusy } from '@/core/presses'
import { useStoreAccounts } from '@/organisation'
import { useArrivalCode } from './arrival/useArrivalCode'
import { loadAuthorisation } from './settings/settings.api'
import type { FranchiseStore } from './stores.api'

type StoreAction = RowAction<FranchiseStore>

/** The operator's own store, from which alone accounts are kept. */
const headquarters = 222

/** The menu's name for the page. */
export const page = 'franchiseStoreAdmin'

/** What is done to one store of the list. Each gets the row, and loads what it needs of the store afresh. */
export function useStoreActions(changed: () => unknown): Record<'daily' | 'seldom', StoreAction[]> {
  const openAccounts = useStoreAccounts()
  const openPoints = useAnswer(() => import('./settings/PointsDialog.vue'))
  const showArrivalCode = useArrivalCode()
  const setArrivalCode = useAnswer(() => import('./arrival/ArrivalSettings.vue'))
  const setMembership = useAnswer(() => import('./settings/MembershipDialog.vue'))
  const bindKeepers = useAnswer(() => import('./settings/KeepersDialog.vue'))
  const showAuthorisation = useAnswer(() => import('./settings/AuthorisationDialog.vue'))
  const setCapacity = useAnswer(() => import('./settings/CapacityDialog.vue'))
  const setBooking = useAnswer(() => import('./settings/BookingDialog.vue'))

  async function authorise({ id }: FranchiseStore) {
    const address = await whileBusy(() => loadAuthorisation(id))
    if (address.ok) await showAuthorisation({ address: address.data })
  }

  const seldom: StoreAction[] = [
    { text: 'Vessamoor会员设置', shown: isOperator, run: (store) => setMembership({ store }) },
    { text: '绑定A端负责人', shown: isOperator, run: async (store) => (await bindKeepers({ store })) && changed() },
    { text: '小程序授权', shown: isOperator, run: authorise },
    { text: '每周可预约人数', run: (store) => setCapacity({ store }) },
    { text: '在线预约', run: (store) => setBooking({ store }) },
  ]
  return {
    daily: [
      {
        text: '账号管理',
        ...ruledBy(page, 'account_manage'),
        shown: () => signedInUser().storeId === headquarters,
        run: ({ id, store_name: storeName }) => openAccounts({ store: { id, storeName } }),
      },
      { text: '接单点', ...ruledBy(page, 'account_manages'), run: (store) => openPoints({ store }) },
      { text: '进店二维码', ...ruledBy(page, 'show'), run: showArrivalCode },
      { text: '二维码设置', ...ruledBy(page, 'show'), run: (store) => setArrivalCode({ store }) },
    ],
    seldom: seldom.map((action) => ({ ...action, isSeldom: true })),
  }
}
