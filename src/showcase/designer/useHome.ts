import { computed, reactive, ref, shallowRef } from 'vue'
import { runAction, useList } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { isAlike } from '@/core/helpers/mergeChanges'
import { mapData } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { blankHome, loadHome, saveHome, type HomeSettings } from '../showcase.api'

type Changes = Partial<HomeSettings>

/** The settings of the counter's home page, which colour all other pages too. What is changed shows before it is saved. */
export function useHome() {
  const loaded = useList(async () => mapData(await loadHome(), (home) => (home ? [home] : [])))
  const stored = computed((): HomeSettings => ({ ...blankHome(), ...loaded.rows[0] }))
  const changes = shallowRef<Changes>({})
  const isChanged = computed(() => Object.keys(changes.value).length > 0)
  useUnsavedWork(() => isChanged.value)
  const isTablet = ref(false)

  function change(more: Changes) {
    const all = Object.entries({ ...changes.value, ...more })
    const differing = all.filter(([field, value]) => !isAlike(value, stored.value[field as keyof Changes]))
    changes.value = Object.fromEntries(differing)
  }
  const drop = () => (changes.value = {})

  return reactive({
    settings: computed((): HomeSettings => ({ ...stored.value, ...changes.value })),
    isChanged,
    change,
    drop,
    /** Only what was changed goes out: the rest may be a colleague's by now. */
    async save() {
      const sent = changes.value
      await runAction({ send: () => saveHome(sent), okText: '成功', after: loaded.reload })
      change({}) // what is stored by now is no change
    },
    async mayLeave() {
      if (isChanged.value && !(await ask('首页的修改尚未保存，确定放弃?'))) return false
      drop()
      return true
    },
    failed: computed(() => loaded.failed && !loaded.rows.length),
    reload: loaded.reload,
    refresh: loaded.refresh,
    /** Whether the page shows what tablets get. */
    isTablet,
    showTablet: (isWanted: boolean) => (isTablet.value = isWanted),
  })
}
export type Home = ReturnType<typeof useHome>
