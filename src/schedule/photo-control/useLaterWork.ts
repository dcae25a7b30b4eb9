import { reactive, ref } from 'vue'
import { laterWorkTitles, saveLaterWork, withMain, type LaterWork, type LaterWorkList } from '@/common/rounds'
import { runAction } from '@/core/blocks'
import { copyOf, entryOf, isEdited, type Entry } from './entries'

/** Who does the work after the shooting, and by when. */
export function useLaterWork() {
  const entry = ref<Entry<LaterWork>>()

  function show(loaded: LaterWork) {
    if (!entry.value || !isEdited(entry.value)) entry.value = entryOf('', loaded)
  }

  function save() {
    const form = copyOf(entry.value!.form)
    const lists = (Object.keys(laterWorkTitles) as LaterWorkList[]).map((list) => [list, withMain(form[list] ?? [])])
    return runAction({
      send: () => saveLaterWork({ ...form, ...Object.fromEntries(lists) }),
      okText: true,
      after: () => (entry.value!.untouched = form),
    })
  }

  return reactive({ entry, show, save })
}
