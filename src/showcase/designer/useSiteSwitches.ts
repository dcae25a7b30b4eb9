import { computed, reactive, ref } from 'vue'
import { signedInUser } from '@/common/session'
import { useLoaded } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { loadSiteSwitches, saveSiteSwitch, type SiteSwitches, type Switch } from '../showcase.api'

const usual: SiteSwitches = { quotationState: 1, imgIsDownloadState: 1, mustBindPhoneState: 0 }

/** What visitors of the site may do. */
export function useSiteSwitches(isWanted: () => boolean) {
  const { storeId } = signedInUser()
  const stored = useLoaded(() => loadSiteSwitches(storeId), {
    when: isWanted,
  })

  /** As they were turned here, for a service that doesn't tell. */
  const turned = ref<Partial<SiteSwitches>>({})

  return reactive({
    stored,
    states: computed((): SiteSwitches => ({ ...usual, ...turned.value, ...stored.record })),
    async turn(name: keyof SiteSwitches, state: Switch) {
      const result = await saveSiteSwitch(storeId, { [name]: state })
      if (!result.ok) return result
      toast.success(result.msg || '设置成功')
      turned.value = { ...turned.value, [name]: state }
      await stored.refresh()
      return result
    },
  })
}
export type SiteSwitchesState = ReturnType<typeof useSiteSwitches>
