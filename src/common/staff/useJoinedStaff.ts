import { computed, shallowRef } from 'vue'
import type { PickedPerson } from './picker/useStaffPicker'

interface Kept {
  id: number | ''
  names: string
}

const namesOf = (people: PickedPerson[]) => people.map(({ name }) => name).join(',')

/** The model of a `StaffField` for staff of whom a record keeps the joined names, but only the id of the last. */
export function useJoinedStaff(kept: () => Kept, keep: (kept: Kept) => void) {
  const picked = shallowRef<PickedPerson[]>([])
  return computed({
    get() {
      const { id, names } = kept()
      if (namesOf(picked.value) === (names || '')) return picked.value
      return names ? [{ clerkId: Number(id), name: names }] : []
    },
    set(people) {
      picked.value = people
      keep({ id: people.at(-1)?.clerkId ?? '', names: namesOf(people) })
    },
  })
}
