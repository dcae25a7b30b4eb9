import { computed, ref, watch, type Ref } from 'vue'
import { sendChange, takeInChanges, type List } from '@/core/blocks'
import type { SharedRecord } from '@/core/blocks/takeInChanges'
import { copyOf } from '@/core/helpers/copyOf'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'

interface Words<Draft> extends Pick<SharedRecord<Draft>, 'labels' | 'texts' | 'idOf' | 'together'> {
  /** What the user's own new entries are known by until they have an id, where colleagues may add alike ones. */
  ownIdOf?: SharedRecord<Draft>['idOf']
}

/**
 * What the user edits in place and saves as a whole, over what colleagues have saved meanwhile: made anew from the list's
 * rows whenever they come. A refresh leaves changes alone: they count as unsaved work.
 */
export function useDraft<Row, Draft>(list: List<Row>, draftOf: (rows: Row[]) => Draft, words: Words<Draft>) {
  const ofOwn = { ...words, idOf: words.ownIdOf ?? words.idOf }
  const draft = ref() as Ref<Draft>
  const untouched = ref('')
  const isChanged = computed(() => JSON.stringify(draft.value) !== untouched.value)
  let loaded: Row[] = []
  /** As the service has it, as far as this screen knows. */
  let stored: Draft

  function startAfresh() {
    draft.value = draftOf(loaded)
    untouched.value = JSON.stringify(draft.value)
  }
  let isReading = false
  function begin(rows: Row[]) {
    if (isReading || (list.isRefreshed && isChanged.value)) return
    loaded = rows
    startAfresh()
    stored = copyOf(draft.value)
  }
  watch(() => list.rows, begin, { immediate: true, flush: 'sync' })
  useUnsavedWork(() => isChanged.value)

  async function read(): Promise<CallResult<Draft>> {
    isReading = true
    await list.refresh()
    isReading = false
    return list.failed ? notSent : { ok: true, data: draftOf(list.rows), msg: '' }
  }

  async function save<Result>(send: (whole: Draft) => Promise<CallResult<Result>>): Promise<CallResult<Result>> {
    const typed = copyOf(draft.value) // the user may type on meanwhile
    const taken = await takeInChanges({ ...words, was: stored, mine: typed, read })
    if (!taken) return notSent
    draft.value = mergeChanges(typed, draft.value, taken.mine, ofOwn).merged
    stored = taken.was
    const sent = copyOf(taken.mine)
    const result = await sendChange(send(sent))
    if (!result.ok) return result
    untouched.value = JSON.stringify(sent)
    // what the service makes of it, with ids for what is new, is no colleague's doing
    const now = await read()
    stored = copyOf(now.ok ? now.data : sent)
    const isLeftAlone = !isChanged.value
    if (now.ok) draft.value = mergeChanges(sent, draft.value, now.data, ofOwn).merged
    if (isLeftAlone) untouched.value = JSON.stringify(draft.value)
    return result
  }

  return { draft, isChanged, save, startAfresh }
}
