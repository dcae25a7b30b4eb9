import { computed, ref, watch, type Ref } from 'vue'
import { useShownAgain, type List } from '@/core/blocks'
import { useUnsavedWork } from '@/core/unsavedWork'

/**
 * What the user edits in place and saves as a whole: made anew from the list's rows whenever they come. They are loaded
 * again at each showing, unless there are changes, which count as unsaved work.
 */
export function useDraft<Row, Draft>(list: List<Row>, draftOf: (rows: Row[]) => Draft) {
  const draft = ref() as Ref<Draft>
  const untouched = ref('')
  const isChanged = computed(() => JSON.stringify(draft.value) !== untouched.value)
  const markSaved = () => void (untouched.value = JSON.stringify(draft.value))
  function startAfresh() {
    draft.value = draftOf(list.rows)
    markSaved()
  }

  watch(() => list.rows, startAfresh, { immediate: true })
  useShownAgain(() => isChanged.value || list.reload())
  useUnsavedWork(() => isChanged.value)
  return { draft, isChanged, markSaved, startAfresh }
}
