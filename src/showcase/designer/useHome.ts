import { computed, reactive, ref, shallowRef } from 'vue'
import { hasAllFiles, isArriving, runAction, sendChange, takeInChanges, useFormControl, useLoaded } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { isAlike } from '@/core/helpers/isAlike'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { mapData, notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { blankHome, loadHome, saveHome, type HomeSettings } from '../showcase.api'

type Changes = Partial<HomeSettings>

const labels: Record<keyof HomeSettings, string> = {
  navigationLayout: '导航布局',
  navigationShow: '导航显示',
  showType: '首页内容',
  picturePcUrlList: '电脑端图片',
  videoPcUrl: '电脑端视频',
  pictureIpadUrlList: '平板端图片',
  videoIpadUrl: '平板端视频',
  templateValue: '页面配色',
}
/** Codes and addresses say nothing to the user. */
const texts = Object.fromEntries(Object.keys(labels).map((field) => [field, () => undefined]))

const whole = async () => mapData(await loadHome(), (home): HomeSettings => ({ ...blankHome(), ...home }))
const differing = (now: Changes, from: HomeSettings): Changes =>
  Object.fromEntries(Object.entries(now).filter(([field, value]) => !isAlike(value, from[field as keyof Changes])))

/** The settings of the counter's home page, which colour all other pages too. What is changed shows before it is saved. */
export function useHome() {
  const loaded = useLoaded(loadHome, { staysWhile: () => true }) // the designer refreshes it after its menu
  const stored = computed((): HomeSettings => ({ ...blankHome(), ...loaded.record }))
  const changes = shallowRef<Changes>({})
  const isTablet = ref(false)
  const { control, hold } = useFormControl()
  const isUploading = computed(() => isArriving(control.value))
  const isChanged = computed(() => Object.keys(changes.value).length > 0 || isUploading.value)
  useUnsavedWork(() => isChanged.value)
  /** So often were all changes given up: the form begins anew, and what it was uploading ends. */
  const drops = ref(0)

  /** The settings as they were when the user began to change them. */
  let was: HomeSettings | undefined
  function take(next: Changes) {
    changes.value = next
    was = Object.keys(next).length ? (was ?? stored.value) : undefined
  }
  const change = (more: Changes) => take(differing({ ...changes.value, ...more }, stored.value))
  function drop() {
    take({})
    drops.value++
  }

  /** Only what was changed goes out: the rest may be a colleague's by now. */
  async function send(): Promise<CallResult<unknown>> {
    const before = was ?? stored.value
    const taken = await takeInChanges({
      was: before,
      mine: { ...before, ...changes.value },
      read: whole,
      labels,
      texts,
    })
    if (!taken) return notSent
    return sendChange(saveHome(differing(taken.mine, taken.was)))
  }

  async function store() {
    const sent = changes.value
    const isDone = await runAction({ send, okText: '成功', after: loaded.reload })
    if (!isDone || loaded.failed) return
    const since = Object.entries(changes.value).filter(([field, value]) => value !== sent[field as keyof Changes])
    was = undefined
    take(Object.fromEntries(since))
  }

  /** Busy only once all files have come: until then the form can still be changed. */
  const save = once()(async () => (await hasAllFiles(() => control.value)) && whileBusy(store))

  return reactive({
    settings: computed((): HomeSettings => ({ ...stored.value, ...changes.value })),
    isChanged,
    isUploading,
    hold,
    change,
    drops,
    drop,
    save,
    async mayLeave() {
      if (!isChanged.value) return true
      if (!(await ask('首页的修改尚未保存，确定放弃?'))) return false
      drop()
      return true
    },
    failed: computed(() => loaded.failed && !loaded.record),
    reload: loaded.reload,
    refresh: loaded.refresh,
    /** Whether the page shows what tablets get. */
    isTablet,
    showTablet: (isWanted: boolean) => (isTablet.value = isWanted),
  })
}
export type Home = ReturnType<typeof useHome>
