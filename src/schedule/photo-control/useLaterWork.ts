import { reactive, ref } from 'vue'
import {
  clerkNames,
  clerksOf,
  laterWorkTitles,
  loadRound,
  plannedTitles,
  saveLaterWork,
  withMain,
  type LaterWork,
  type LaterWorkList,
  type RoundKey,
} from '@/common/rounds'
import { runAction, sendChange, takeInChanges } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { mapData } from '@/core/request'
import { copyOf, entryOf, isEdited, type Entry } from './entries'

const lists = Object.keys(laterWorkTitles) as LaterWorkList[]
const withLists = (work: LaterWork, change: typeof clerksOf): LaterWork => ({
  ...work,
  ...Object.fromEntries(lists.map((list) => [list, change(work[list])])),
})

const labels = {
  ...laterWorkTitles,
  ...Object.fromEntries(Object.entries(plannedTitles).map(([field, title]) => [`orderArrangeControl.${field}`, title])),
}
const texts = Object.fromEntries(lists.map((list) => [list, clerkNames]))

/** Who does the work after the shooting, and by when. */
export function useLaterWork(round: RoundKey) {
  const entry = ref<Entry<LaterWork>>()

  function show(loaded: LaterWork) {
    if (!entry.value || !isEdited(entry.value)) entry.value = entryOf('', withLists(loaded, clerksOf))
  }

  async function save() {
    const shown = entry.value!
    const read = async () =>
      mapData(await loadRound(round), ({ arrangeControlInfo }) => withLists(arrangeControlInfo, clerksOf))
    const taken = await takeInChanges({ was: shown.was, mine: copyOf(shown.form), read, labels, texts })
    if (!taken) return false
    const { mine: form, was } = taken
    Object.assign(shown, { form, was })
    return runAction({
      send: () => sendChange(saveLaterWork(withLists(form, (clerks) => withMain(clerks ?? [])))),
      okText: true,
      after: () => Object.assign(shown, { was: copyOf(form), untouched: copyOf(form) }),
    })
  }

  return reactive({ entry, show, save: () => whileBusy(save) })
}
