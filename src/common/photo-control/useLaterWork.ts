import { reactive, ref } from 'vue'
import { changeLaterWork, type LaterWork } from '@/common/rounds'
import { unanswered } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { whileBusy } from '@/core/presses'
import { entryOf, isEdited, type Entry } from './entries'

/** Who does the work after the shooting, and by when. */
export function useLaterWork() {
  const entry = ref<Entry<LaterWork>>()

  function show(loaded: LaterWork) {
    if (!entry.value || !isEdited(entry.value)) entry.value = entryOf('', loaded)
  }

  async function save() {
    const shown = entry.value!
    const saved = await changeLaterWork(shown.was, copyOf(shown.form), shown.sent)
    if (!saved) return
    const { result, was, work } = saved
    if (!result.ok) return void Object.assign(shown, { form: work, was, sent: unanswered(result, copyOf(work)) })
    entry.value = entryOf('', work)
    toast.success(result.msg)
  }

  return reactive({ entry, show, save: () => whileBusy(save) })
}
