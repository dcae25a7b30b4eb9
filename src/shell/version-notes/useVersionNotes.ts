import { computed, reactive, ref, shallowRef } from 'vue'
import { useLatest, useLink, usePagedList } from '@/core/blocks'
import { loadVersion, loadVersions, type VersionDetail, type VersionQuery } from './versionNotes.api'

/** What each release brought: a list, and one version's note in its place. */
export function useVersionNotes() {
  const list = usePagedList({
    load: loadVersions,
    defaults: (): VersionQuery => ({}),
    totalAs: 'totalPage',
  })

  const openId = ref<string>()
  const note = shallowRef<VersionDetail | null>()
  const failed = ref(false)
  const latest = useLatest()

  async function open(id: number | string) {
    openId.value = String(id)
    note.value = undefined
    failed.value = false
    const result = await latest(loadVersion(openId.value))
    if (!result) return
    failed.value = !result.ok
    if (result.ok) note.value = result.data
  }

  useLink(({ customerId }) => {
    if (customerId) void open(String(customerId))
    else openId.value = undefined
  })

  const detail = reactive({
    isOpen: computed(() => openId.value !== undefined),
    loading: computed(() => note.value === undefined && !failed.value),
    failed,
    note,
    open,
    reload: () => openId.value && open(openId.value),
    close: () => (openId.value = undefined),
  })
  return { list, detail }
}
