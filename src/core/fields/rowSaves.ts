import { inject, nextTick, onScopeDispose, type Ref } from 'vue'
import { useInView } from '../blocks/opening'
import { isWithin, workPlaceKey, type WorkPlace } from '../unsavedWork'

interface RowField {
  place?: WorkPlace
  isInView: Readonly<Ref<boolean>>
  save: () => Promise<boolean>
}
const fields = new Set<RowField>()

/** For a field that saves itself: `save` saves what isn't yet, waits for what is on its way, and says whether all is. */
export function useRowField(save: () => Promise<boolean>) {
  const field = { place: inject(workPlaceKey, undefined), isInView: useInView(), save }
  fields.add(field)
  onScopeDispose(() => fields.delete(field))
}

/**
 * For whatever makes use of what is typed into rows, be it money, paper or a file: waits until the `RowInput`s of the same
 * dialog or screen have saved it. False when one of them can't, which the user is told.
 *
 *     const areRowsSaved = useRowSaves() // in setup
 *     if (!(await areRowsSaved())) return
 */
export function useRowSaves() {
  const place = inject(workPlaceKey, undefined)
  return async () => {
    const around = [...fields].filter((field) => field.isInView.value && (!place || isWithin(field.place, place)))
    const areSaved = await Promise.all(around.map(({ save }) => save()))
    await nextTick() // what follows from it
    return areSaved.every(Boolean)
  }
}
