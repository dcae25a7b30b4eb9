import { reactive, ref } from 'vue'
import { useLink } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { firstStatus, type CustomerRow } from '../customer'
import type { CustomerListState } from './useCustomerList'

const linkedTabs: string[] = [firstStatus.follow, firstStatus.allot, firstStatus.audit]

/** Whom the panel shows: a row of the list, or the customer that a link names. */
export function usePanelHost({ list, showTab }: CustomerListState) {
  const customerId = ref<number | string>()
  const isLinked = ref(false)

  function open(row: CustomerRow | undefined) {
    isLinked.value = false
    customerId.value = row?.customerId
  }

  /** The row that stands at this place once the list is fresh; after the last one, the first. */
  async function openAt(index: number) {
    const shown = customerId.value
    await list.reload()
    if (!list.failed && customerId.value === shown) open(list.rows[index] ?? list.rows[0])
  }

  async function search(text: string) {
    const shown = customerId.value
    list.query.keyWords = text
    await list.search()
    if (list.searched?.keyWords === text && customerId.value === shown && list.rows[0]) open(list.rows[0])
  }

  useLink(({ customerId: named }) => {
    if (linkedTabs.includes(String(named))) {
      if (isLinked.value) open(undefined)
      void showTab(String(named))
    } else if (Number(named)) {
      customerId.value = idFrom(named)
      isLinked.value = true
    } else if (isLinked.value) open(undefined)
  })

  return reactive({ customerId, isLinked, open, openAt, search })
}
