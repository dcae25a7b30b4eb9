import { computed, reactive, ref, shallowRef } from 'vue'
import { countPlan, downloadPlan } from '@/common/content'
import { useLatest, useLink, useList } from '@/core/blocks'
import { loadCase, loadWall, type LibraryCase, type WallCase, type WallQuery } from './library.api'

/** The knowledge base as the stores find it: a wall of plans, and one of them to read in its place. */
export function useLibrary({ hasWall }: { hasWall: boolean }) {
  const list = useList(loadWall, {
    defaults: (): WallQuery => ({
      title: '',
      caseType: '',
      labelId: '',
      startTime: '',
      endTime: '',
      sortType: '',
      sort: '',
    }),
    when: () => hasWall,
  })

  const openId = ref<number | string>()
  const plan = shallowRef<LibraryCase>()
  const failed = ref(false)
  const latest = useLatest()

  /** The counts stand on the cards. */
  async function renewWall() {
    if (hasWall) await list.refresh()
  }

  async function load() {
    if (openId.value === undefined) return
    plan.value = undefined
    failed.value = false
    const result = await latest(loadCase(openId.value))
    if (!result) return
    plan.value = result.ok ? result.data : undefined
    failed.value = !plan.value
  }

  function open(id: number | string) {
    openId.value = id
    void countPlan(id, 'view').then(renewWall)
    return load()
  }

  function close() {
    openId.value = undefined
    void renewWall()
  }

  async function download(entry: WallCase) {
    if (await downloadPlan(entry)) await renewWall()
  }

  useLink(({ customerId }) => {
    if (customerId) void open(String(customerId))
    else openId.value = undefined
  })

  const reading = reactive({
    isOpen: computed(() => openId.value !== undefined),
    plan,
    failed,
    loading: computed(() => !plan.value && !failed.value),
    reload: load,
    close,
  })
  return { list, reading, open, download }
}
export type Library = ReturnType<typeof useLibrary>
