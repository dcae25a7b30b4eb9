import { computed } from 'vue'
import { customerColumns } from '@/common/columns/customerColumns'
import { organisationFilter } from '@/common/staff'
import { choicesOf, useList, useOptions, useRecord, type List } from '@/core/blocks'
import { amountColumn, codeColumn, tagColumn, tickColumn, useGridColumns } from '@/core/grid'
import { allShotTypes, dictEntries, dictTypes, searchChoices } from '../choices'
import { arrivalStates, followStates, validity, type CustomerRow } from '../customer'
import { loadSecondStatuses, pregnancy, type CustomerQuery } from './customerList.api'

/** The user's columns of the customer list, and what their headings filter by. */
export function useCustomerColumns(list: List<CustomerRow, CustomerQuery>, tabId: () => number | undefined) {
  const choices = useRecord(searchChoices)
  const shotTypes = useOptions(allShotTypes)
  const levels = useOptions(dictEntries, dictTypes.level)
  const secondStatuses = useList(() => loadSecondStatuses(tabId()!), { when: tabId, about: tabId })
  const offeredStatuses = computed(() => secondStatuses.rows.filter(({ statusName }) => !statusName?.includes('保留')))
  const statesOf = (field: 'mobileStatusList' | 'wechatStatusList') => () =>
    choicesOf(choices.value?.[field], 'communicateName', 'id')

  return useGridColumns<CustomerRow, CustomerQuery>({
    list,
    service: customerColumns,
    first: [tickColumn],
    sortsFiltered: false,
    kinds: {
      budget: amountColumn,
      orderAmount: amountColumn,
      payAmount: amountColumn,
      arrears: amountColumn,
      isFollow: codeColumn(followStates),
      isPregnancy: codeColumn(pregnancy),
      isArrival: codeColumn(arrivalStates),
      validStatus: tagColumn(validity),
      mobile: { align: 'left' },
      wechatNumber: { align: 'left' },
      remarkContent: { align: 'left' },
    },
    filters: {
      secondStatusName: {
        options: () => choicesOf(offeredStatuses.value, 'statusName', 'statusCode'),
        field: 'secondStatusCodeList',
      },
      shotTypeName: { options: () => choicesOf(shotTypes.items, 'dictName', 'id'), field: 'shotTypeList' },
      intentionDegreeDescribe: {
        options: () => choicesOf(choices.value?.intentionList, 'name', 'id'),
        field: 'intentionDegreeList',
      },
      levelName: { options: () => choicesOf(levels.items, 'dictName', 'id'), field: 'levelIdList' },
      exploiterName: { ...organisationFilter(), field: 'exploiterIdList' },
      purificationName: { ...organisationFilter(), field: 'purificationIdList' },
      netSalesName: { ...organisationFilter(), field: 'netSalesIdList' },
      clerkName: { ...organisationFilter(), field: 'salesIdList' },
      isFollow: { options: followStates.options, single: true, field: 'isFollow' },
      isPregnancy: { options: pregnancy.options, single: true, field: 'isPregnancy' },
      validStatus: {
        options: validity.options.map(({ value, label }) => ({ value: String(value), label })),
        single: true,
        field: 'validStatus',
      },
      isArrival: { options: arrivalStates.options, single: true, field: 'isArrival' },
      mobile: { options: statesOf('mobileStatusList'), single: true, field: 'mobileStatus' },
      wechatNumber: { options: statesOf('wechatStatusList'), single: true, field: 'wechatStatus' },
      labelName: { text: true, field: 'labelName' },
      promoterName: { text: true, field: 'promoterName' },
    },
    filtered(column, chosen) {
      // second statuses say the stage themselves
      if (column === 'secondStatusName' && chosen.length) list.query.customerStatus = ''
    },
  })
}
