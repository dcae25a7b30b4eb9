import { computed, ref } from 'vue'
import { exportList, useAnswer, useOptions, usePagedList } from '@/core/blocks'
import {
  exportConsumed,
  loadConsumed,
  priceKinds,
  type ConsumedQuery,
  type ConsumedRequest,
  type ConsumedRow,
  type ConsumedTab,
} from './consumed.api'

const services = '服务'

/** What orders and cards have consumed. Both lists share the search, the page and its size. */
export function useConsumedRevenue() {
  const tab = ref<ConsumedTab>('orders')
  const kinds = useOptions(priceKinds)
  const photographed = computed(() => kinds.items.filter(({ dictName }) => dictName !== services))
  const typeOptions = computed(() =>
    photographed.value.map(({ id, dictName, dicts }) => ({
      value: id,
      label: dictName,
      children: dicts?.map((type) => ({ value: type.id, label: type.value })),
    })),
  )

  function sent<Query extends ConsumedQuery>({
    typePaths,
    ...query
  }: Query): Omit<Query, 'typePaths'> & ConsumedRequest {
    const chosenKinds = photographed.value.filter(({ id }) => typePaths.some(([kind]) => kind === id))
    return {
      ...query,
      seryTypeIds: [...new Set(typePaths.flatMap(([, type]) => type ?? []))],
      parentTypeCodes: chosenKinds.map(({ dictCode }) => dictCode),
    }
  }

  const list = usePagedList({
    load: (query) => loadConsumed(tab.value, sent(query)),
    defaults: (): ConsumedQuery => ({
      queryText: '',
      orderType: '',
      sleeveLabelId: '',
      typePaths: [],
      timeType: '',
      startTime: '',
      endTime: '',
    }),
  })

  /** The rows of the other list are gone while this one's are on their way. */
  const shown = computed(() => ({ ...list, rows: list.reply?.tab === tab.value ? list.rows : [] }))
  function chooseTab(chosen: ConsumedTab) {
    tab.value = chosen
    return list.reload()
  }

  const exportFile = () =>
    exportList({ kind: 'address', list, send: (query, page) => exportConsumed(tab.value, sent({ ...query, ...page })) })

  const openFlows = useAnswer(() => import('./FlowsDialog.vue'))
  const showFlows = (row: ConsumedRow) => openFlows({ tab: tab.value, row })

  return { tab, list, shown, typeOptions, chooseTab, exportFile, showFlows }
}
