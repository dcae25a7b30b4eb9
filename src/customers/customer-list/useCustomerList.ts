import { computed, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { usePagedList, useRecord, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { today } from '@/core/helpers/dates'
import { isEqual } from '@/core/helpers/isEqual'
import { crmSetup, isOn } from '../crmSetup.api'
import { firstStatus, stages, type Customer } from '../customer'
import {
  blankQuery,
  countTabs,
  loadCustomers,
  loadTabs,
  loadTotals,
  type CustomerQuery,
  type CustomerTab,
} from './customerList.api'
import { useCustomerColumns } from './useCustomerColumns'

const faultIn = ({ minMoney, maxMoney }: CustomerQuery) =>
  maxMoney !== '' && Number(minMoney) > Number(maxMoney) && '最小金额不能大于最大金额'

/** The tabs of customers who have been handed to the store's salesmen. */
export const inStoreTabs: string[] = [firstStatus.reserved, firstStatus.arrival, firstStatus.uncertain]

/** The customers of one status tab, as the search and the headings narrow them. */
export function useCustomerList() {
  const tabs = shallowRef<CustomerTab[]>([])
  /** Two to merge are found by a search each, so ticks outlast searches. */
  const ticked = shallowRef<Customer[]>([])
  /** What is done to many at once is done to those whom one sees. */
  const tickedInSight = computed(() => {
    const shown = new Set(list.rows.map(({ customerId }) => customerId))
    return ticked.value.filter(({ customerId }) => shown.has(customerId))
  })
  const setup = useRecord(crmSetup)
  const hasPurifying = computed(() => isOn(setup.value, 'hasPurifying'))

  const { clerkId, storeGroupId } = signedInUser()
  const ownOfToday = () => ({ startDate: today(), endDate: today(), clerkIdList: [clerkId] })

  const shownPage = (): PageRequest => ({ pageNumber: list.page, pageSize: list.size })
  const list = usePagedList({
    load: loadCustomers,
    defaults: blankQuery,
    first: () => (storeGroupId ? { ...ownOfToday(), sort: [{ property: 'createTime', direction: 'desc' }] } : {}),
    ready: prepareTabs,
    about: ({ firstStatusCode }) => firstStatusCode,
    keptOnReset: ['firstStatusCode'],
    check: faultIn,
    figures: { counts: countTabs, totals: (query: CustomerQuery) => loadTotals(query, shownPage()) },
  })
  const { query } = list
  const tab = computed(() => tabs.value.find(({ statusCode }) => statusCode === query.firstStatusCode))
  const columns = useCustomerColumns(list, () => tab.value?.id)

  let linkedCode = ''
  const linkedTab = () => tabs.value.find(({ statusCode }) => linkedCode && statusCode.includes(linkedCode))

  async function prepareTabs() {
    const result = await loadTabs()
    tabs.value = (result.ok && result.data) || []
    query.firstStatusCode = (linkedTab() ?? tabs.value[1] ?? tabs.value[0])?.statusCode ?? ''
    return result
  }

  /** What belongs to one tab says nothing in another. */
  function leaveTab() {
    Object.assign(query, { customerStatus: '', allotType: '', followStatus: '' })
    columns.clearFilters('secondStatusName')
    ticked.value = []
  }

  /** A search that can't be sent keeps the tab that it would hide: no other one is shown with the rows of this one. */
  function chooseTab() {
    const fault = faultIn(query)
    if (fault) {
      toast.warning(fault)
      query.firstStatusCode = list.searched?.firstStatusCode ?? query.firstStatusCode
      return
    }
    leaveTab()
    columns.clearFilters()
    columns.clearSort()
    return list.changePage(1)
  }

  /** The home page counts all who wait in a tab, so the narrowing with which the list begins would hide most of them. */
  function showTab(code: string) {
    linkedCode = code
    const { startDate, endDate, clerkIdList } = query
    if (isEqual({ startDate, endDate, clerkIdList }, ownOfToday())) {
      Object.assign(query, { startDate: '', endDate: '', clerkIdList: [], sort: [] })
    }
    query.firstStatusCode = linkedTab()?.statusCode ?? query.firstStatusCode
    leaveTab()
    return list.changePage(1)
  }

  function chooseStage() {
    query.followStatus = ''
    columns.clearFilters()
    return list.search()
  }

  function reset() {
    ticked.value = []
    const first = hasPurifying.value ? stages.codes.purify : stages.codes.invite
    const { firstStatusCode } = query
    return list.resetTo({
      customerStatus: firstStatusCode === firstStatus.follow ? first : '',
      allotType: firstStatusCode === firstStatus.allot ? first : '',
    })
  }

  const orderHint = computed(() =>
    [firstStatus.follow, ...inStoreTabs].includes(query.firstStatusCode)
      ? '默认排序规则优先级为未跟进、逾期待跟进、今日待跟进、剩余待跟进'
      : '默认根据最后一次操作时间排列',
  )

  return {
    list,
    columns,
    tabs,
    tab,
    ticked,
    tickedInSight,
    hasPurifying,
    orderHint,
    chooseTab,
    showTab,
    chooseStage,
    reset,
  }
}
export type CustomerListState = ReturnType<typeof useCustomerList>
