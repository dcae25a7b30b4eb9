import { watch } from 'vue'
import { useShown } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { useGroupStores } from '../stores'

interface Orders {
  list: { query: { storeIds: number[] }; reload: () => unknown }
  showAgain: (hasNewSearch: boolean) => unknown
}

/** `useShown` for a list of orders that begins every showing with all stores of the user's group. */
export function useShownWithGroup({ list, showAgain }: Orders) {
  const stores = useGroupStores()
  const storeIds = () => stores.value.map(({ value }) => value)

  /** True when others were chosen before. */
  function chooseAll() {
    if (!storeIds().length || isEqual(list.query.storeIds, storeIds())) return false
    list.query.storeIds = storeIds()
    return true
  }
  const shown = useShown(() => showAgain(chooseAll()))
  // the group may come later than the first showing
  watch(
    () => storeIds().join(),
    () => void (chooseAll() && list.reload()),
  )
  return shown
}
