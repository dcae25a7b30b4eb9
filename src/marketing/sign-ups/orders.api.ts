import { erpApi, marketingExports, marketing } from '@/common/apis'
import { optionSource, useOptions, type PageRequest } from '@/core/blocks'
import { isMaskedPhone } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { encoded } from '../encoded'
import { fromActivity, type ActivitySignUpRow, type ListedActivity, type SignUp } from './signUp'

export interface OrderQuery {
  searchName: string
  searchPhone: string
  salesStatus: number | ''
  /** The customer by whose invitation they came. */
  inviterUserId: number | ''
  minCreateTime: string
  maxCreateTime: string
}

export const blankOrderQuery = (): OrderQuery => ({
  searchName: '',
  searchPhone: '',
  salesStatus: '',
  inviterUserId: '',
  minCreateTime: '',
  maxCreateTime: '',
})

/** Without a range there are no times. */
export const orderQuery = (
  { activityId, activityType }: ListedActivity,
  { minCreateTime, maxCreateTime, ...query }: OrderQuery,
): Record<string, string | number> => ({
  activityId,
  activityType,
  ...query,
  ...(minCreateTime && { minCreateTime, maxCreateTime }),
})

interface ListReply {
  list?: { list?: ActivitySignUpRow[] | null; totalCount?: number } | null
}

export const loadOrders = async (
  activity: ListedActivity,
  { pageNumber, pageSize, ...query }: OrderQuery & PageRequest,
) =>
  mapData(
    await marketing.get<ListReply>(
      'renren-fast/app/activityinfo/list',
      encoded({ ...orderQuery(activity, query), pageSize, pageNumber }),
      { whole: true },
    ),
    ({ list }) => ({
      content: (list?.list ?? []).map(fromActivity),
      totalElements: list?.totalCount ?? 0,
      promoters: (list?.list ?? []).flatMap(({ inviterUserId, inviterName }) =>
        inviterUserId && inviterName ? { value: inviterUserId, label: inviterName } : [],
      ),
    }),
  )

/** What a customer has answered in the activity's form. */
export interface Entry {
  id?: number | string
  columnName?: string
  columnText: string
}

export const loadEntries = async (orderId: number) =>
  mapData(
    await marketing.get<{ detailList?: Entry[] | null }>(`renren-fast/app/activityinfo/detail/${orderId}`, undefined, {
      whole: true,
    }),
    ({ detailList }) => ({ entries: detailList ?? [] }),
  )

const answers = optionSource(async (orderId: number) => mapData(await loadEntries(orderId), ({ entries }) => entries))
export const reloadAnswers = ({ id }: SignUp) => useOptions(answers, id).reload()

/** For a drawing: whose order it is. Its row may not say so; every form begins with name and phone. */
export function customerOf({ id, name, phone }: SignUp) {
  if (name) return { name, phone }
  const [first, second] = useOptions(answers, id).items
  return { name: first?.columnText, phone: second?.columnText }
}

/** The order service keeps them, all of an order at once. One that the user sees with stars isn't changed, and stays here. */
export const saveEntries = (entries: Entry[]) =>
  erpApi.post(
    '/sorvane/activity/updateList',
    entries.filter(({ columnText }) => !isMaskedPhone(columnText)),
  )

/** For the code on the customer's page. This path answers 1 for success. */
export const redeemOrder = (id: number, salesNum: string) =>
  marketing.post('renren-fast/app/activityinfo/salesUpdate', { id, salesNum }, { okCode: 1 })

export const exportOrders = ({ activityId, activityType }: ListedActivity, salesStatus: number | '') =>
  marketingExports.get<Blob>('renren-fast/generator/orderinfo/export', undefined, {
    params: { shareTitle: '', storeName: '', salesStatus, activityId, activityType },
    responseType: 'blob',
  })
