import { ref, shallowRef, watch } from 'vue'
import { idFrom } from '@/core/helpers/numbers'
import type { SettleDraft } from '../settle/settlement'
import type { WindowAddress } from './address'
import type { Draft } from './draft'
import type { Selection } from './useSelection'

/** The window's side of the settle dialog. One that was left open opens again, with what was typed into it. */
export function useSettling({ round, reload }: Selection, address: WindowAddress, draft: Draft) {
  const isOpen = ref(false)
  const status = ref<number | string>(address.selectStatus)
  const kept = draft.part<SettleDraft>('settle')
  const fields = shallowRef<SettleDraft>()
  const reading = kept.read().then((left) => {
    fields.value = left
    watch(fields, kept.write)
  })

  const { orderNum, customerId, orderTypes, selectImgStatus } = address
  return {
    round: { ...round, orderNum, customerId: idFrom(customerId), orderTypes, selectImgStatus },
    isOpen,
    status,
    fields,
    open: () => reading.then(() => (isOpen.value = true)),
    takeUp: () => reading.then(() => (isOpen.value ||= fields.value !== undefined)),
    /** Products and their picks may have changed. */
    close() {
      isOpen.value = false
      void reload()
    },
  }
}
