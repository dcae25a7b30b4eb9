import { computed } from 'vue'
import { useSheetImport } from '@/common/sheet-import'
import { exportList, runAction, useAnswer } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { firstStatus, stages } from '../../customer'
import { useCustomerEntry } from '../../index'
import { exportCustomers, ignoredByExport } from '../customerList.api'
import type { CustomerListState } from '../useCustomerList'
import { deleteCustomers, importCustomers, moveToHighSeas, templatePath, type HandOver } from './actions.api'
import { buyersAmong } from './buyers'
import { stageToHandOver } from './stageToHandOver'

/** What is done to the ticked customers. */
export function useCustomerActions({ list, tabs, tab, ticked, tickedInSight, hasPurifying }: CustomerListState) {
  const { query } = list
  const ids = computed(() => tickedInSight.value.map(({ customerId }) => customerId))
  const hasOrdered = computed(() => query.firstStatusCode === firstStatus.order)

  const openEntry = useCustomerEntry()
  const openHandOver = useAnswer(() => import('./HandOverDialog.vue'))
  const openChannel = useAnswer(() => import('./ChannelDialog.vue'))
  const openMerge = useAnswer(() => import('../merge/MergeDialog.vue'))
  const openHighSeas = useAnswer(() => import('./HighSeasDialog.vue'))
  const importSheet = useSheetImport()

  function done() {
    ticked.value = []
    return list.reload()
  }

  async function withTicked(warning: string, open: () => Promise<unknown>) {
    if (!ids.value.length) toast.warning(warning)
    else if (await open()) await done()
  }

  /** On the tab of orders both buttons do the same. */
  async function handOver(kind: HandOver, title: string) {
    const first = hasPurifying.value ? stages.codes.purify : stages.codes.invite
    const stage = stageToHandOver(tickedInSight.value, list.searched ?? query, first)
    if (typeof stage === 'string') return void toast.warning(stage)
    return openHandOver({ kind, title, ids: ids.value, stage })
  }

  const allot = () =>
    withTicked('先选择分配对象', () =>
      hasOrdered.value
        ? handOver('orderedTransfer', `转移至员工--${tab.value?.statusName}`)
        : handOver('allot', `分配员工--${tab.value?.statusName}`),
    )

  const transfer = () =>
    hasOrdered.value ? allot() : withTicked('先选择转移对象', () => handOver('transfer', '转移客资'))

  async function merge() {
    const toMerge = ticked.value.map(({ customerId }) => customerId)
    if (toMerge.length < 2) return void toast.warning('先选择合并对象')
    if (toMerge.length > 2 && !(await ask('合并客资数据最多可选择两条？'))) return
    const allTabId = tabs.value.find(({ statusCode }) => statusCode === firstStatus.all)?.id
    await openMerge({ ids: toMerge.slice(0, 2), allTabId })
    await done() // a merge without an answer may have been done, too
  }

  const needsTicks = (warning: string) => () => (ids.value.length ? undefined : warning)

  return {
    hasOrdered,
    enter: () => openEntry().then(list.reload),
    allot,
    transfer,
    merge,
    changeChannel: () => withTicked('先选择渠道转移对象', () => openChannel({ ids: ids.value })),
    toHighSeas() {
      const chosen = ids.value
      return runAction({
        check: needsTicks('先选择移入公海客资对象'),
        loss: () => buyersAmong(chosen, '移入公海后不再由原来的员工负责，同事都可以捞取。'),
        ask: '仍要移入公海吗？',
        atOnce: true,
        send: () => moveToHighSeas(chosen),
        okText: true,
        after: done,
      })
    },
    remove() {
      const chosen = ids.value // the list may show others by the time the user agrees
      const loss = '删除后，这些订单、收款和余额将找不到客户；重复的客资请用“合并”。'
      return runAction({
        check: needsTicks('先选择删除对象'),
        ask: `确定删除所选的 ${chosen.length} 条客资吗？删除后无法恢复。`,
        loss: () => buyersAmong(chosen, loss),
        isMoney: true,
        send: () => deleteCustomers(chosen),
        okText: '删除成功',
        after: done,
      })
    },
    showHighSeas: () => openHighSeas({ onClaimed: list.refresh }),
    importFile: () =>
      importSheet({
        title: '导入客资',
        hint: '请按模板填写，每行一位客户，电话和微信至少填写一项。',
        templatePath,
        importFile: importCustomers,
        onImported: list.refresh,
      }),
    async exportFile() {
      const isSaved = await exportList({
        kind: 'file',
        list,
        fileName: '客资列表.xlsx',
        send: exportCustomers,
        ignored: ignoredByExport,
      })
      if (isSaved) await done()
    },
  }
}
