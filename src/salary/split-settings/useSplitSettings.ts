import { computed, ref, shallowRef, watch } from 'vue'
import { sharePosts } from '@/common/posts'
import { runAction, sendChange, takeInChanges, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { mapData, notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import {
  loadSplitSettings,
  saveSplitSettings,
  sentOrder,
  splitKinds,
  type PostRate,
  type SplitSetting,
} from './splitSettings.api'

/** By type; every section has one, and at least one row where it is split by posts. */
type Settings = Record<number, SplitSetting & { settingItems: PostRate[] }>

function formOf(stored: SplitSetting[]): Settings {
  const settings = splitKinds.map(({ type, posts }) => {
    const own = stored.find((setting) => Number(setting.type) === type)
    const firstRows: PostRate[] = posts ? [{ clerkType: '', rate: '' }] : []
    const settingItems = own?.settingItems?.length ? own.settingItems : firstRows
    const blank = { type, beforeType: 0, masterRate: '', slaveRate: '' }
    return [type, { ...blank, ...own, status: Number(Number(own?.status) === 1), settingItems }]
  })
  return copyOf(Object.fromEntries(settings) as Settings)
}

const labels = Object.fromEntries(splitKinds.map(({ type, title }) => [type, title]))
const textOf = (items: PostRate[]) =>
  items.map(({ clerkType, rate }) => `${sharePosts.text(clerkType)}${rate}%`).join('、')
/** What is shared out is one sum: half of a colleague's shares would make more or less of it. */
const shares = {
  texts: Object.fromEntries(splitKinds.map(({ type }) => [`${type}.settingItems`, textOf])),
  together: Object.fromEntries(splitKinds.map(({ type }) => [`${type}.rates`, ['masterRate', 'slaveRate']])),
}

const faultOf = (settings: Settings) =>
  splitKinds.find(
    ({ type, posts }) =>
      posts && settings[type]!.status === 1 && settings[type]!.settingItems.some(({ clerkType }) => !clerkType),
  )?.missing

/** How the store splits its income among its staff. What was changed and not saved stays while another tab is shown. */
export function useSplitSettings() {
  const stored = useList(loadSplitSettings, { staysWhile: () => isChanged.value })
  const was = shallowRef(formOf([]))
  const form = ref(formOf([]))
  const isChanged = computed(() => !isAlike(form.value, was.value))
  useUnsavedWork(() => isChanged.value)

  function begin(settings: Settings) {
    was.value = settings
    form.value = copyOf(settings)
  }
  watch(
    () => stored.rows,
    (rows) => begin(formOf(rows)),
  )

  async function send(): Promise<CallResult<unknown>> {
    const read = async () => mapData(await loadSplitSettings(), (settings) => formOf(settings ?? []))
    const taken = await takeInChanges({ was: was.value, mine: copyOf(form.value), read, labels, ...shares })
    if (!taken) return notSent
    was.value = taken.was
    form.value = taken.mine
    const fault = faultOf(taken.mine)
    if (fault) toast.warning(fault)
    return fault ? notSent : sendChange(saveSplitSettings(sentOrder.map((type) => taken.mine[type]!)))
  }

  return {
    stored,
    form,
    isChanged,
    save: () => runAction({ send, okText: true, after: stored.reload }),
  }
}
