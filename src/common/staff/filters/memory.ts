import type { Chosen } from '@/core/grid'
import { localValue, sessionValue } from '@/core/storage'
import type { PickedPerson } from '../picker/useStaffPicker'

// What was confirmed last in the staff filters of the screen at `path`; shown again when a panel opens.

interface StaffChoiceState {
  path: string
  /** The column. */
  property: string
  values: Chosen
}

/** One choice for the whole screen, unless it keeps one `perColumn`. */
export function lastStaffChoice(path: string, property: string, perColumn = false) {
  const stored = localValue<StaffChoiceState>(`callBackShowFR_vrk_${perColumn ? `${path}_${property}` : path}`)
  const own = () => (stored.get()?.property === property ? stored.get()?.values : undefined)
  return {
    get: () => own() ?? [],
    set: (values: Chosen) => stored.set({ path, property, values }),
    remove() {
      if (own()) stored.remove()
    },
  }
}

export const lastPickedPeople = (path: string, field: string) => sessionValue<PickedPerson[]>(`${path}_${field}`)
