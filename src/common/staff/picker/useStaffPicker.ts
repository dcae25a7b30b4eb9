import { nextTick, reactive, shallowRef, watch } from 'vue'
import { toast } from '@/core/feedback'
import { entryTypes, isSame, loadDepartment, type OrganisationEntry } from './organisation.api'

/** A chosen staff member; the first of a list is the main one. */
export interface PickedPerson {
  clerkId: number
  name: string
  clerkName?: string
  phone?: string
  storeId?: number
  /** Not known of somebody who was searched for. */
  departmentId?: number
}

interface Choice {
  chosen: PickedPerson[]
  /** One person only. */
  single: boolean
}

const isClerk = ({ type }: OrganisationEntry) => type === entryTypes.clerk

/** The people who are chosen, one by one or by whole departments. */
export function useStaffPicker(choice: Choice) {
  const picked = shallowRef<PickedPerson[]>([])
  const isPicked = (id: number) => picked.value.some(({ clerkId }) => isSame(clerkId, id))

  function restore() {
    picked.value = choice.chosen.map((person) => ({ ...person }))
  }
  // by who they are: a screen that is drawn anew hands over the same people in another list
  watch(() => choice.chosen.map(({ clerkId, name }) => `${clerkId} ${name}`).join(), restore, { immediate: true })

  function pick(entry: OrganisationEntry) {
    if (!isClerk(entry)) return
    const person = { ...entry, clerkId: entry.id, clerkName: entry.name }
    if (choice.single && picked.value.length === 1) picked.value = [person]
    else if (!isPicked(entry.id)) picked.value = [...picked.value, person]
  }

  function remove(index: number) {
    picked.value = picked.value.filter((_, position) => position !== index)
  }

  const tickedDepartments = reactive(new Set<number>())
  /** The newest request of each department's box; a reply to any other one comes too late. */
  const requests = new Map<number, symbol>()

  function untickAll() {
    tickedDepartments.clear()
    requests.clear()
  }

  async function tickDepartment(id: number, ticked: boolean) {
    const setTo = (value: boolean) => (value ? tickedDepartments.add(id) : tickedDepartments.delete(id))
    setTo(ticked)
    if (ticked && choice.single) {
      toast.warning('此项人员应为单选,选择部门失败')
      await nextTick() // the box has to be drawn ticked before it can be drawn unticked
      setTo(false)
      return
    }
    const own = Symbol()
    requests.set(id, own)
    const entries = await loadDepartment(id)
    if (requests.get(id) !== own) return
    if (!entries) {
      setTo(!ticked)
      return
    }
    const staff = entries.filter(isClerk)
    const others = picked.value.filter(({ clerkId }) => !staff.some((clerk) => isSame(clerk.id, clerkId)))
    const added = staff
      .filter((clerk) => !isPicked(clerk.id))
      .map(({ id, name, storeId, departmentId }) => ({ clerkId: id, name, storeId, departmentId }))
    picked.value = ticked ? [...picked.value, ...added] : others
  }

  return {
    picked,
    pick,
    remove,
    clear() {
      picked.value = []
      untickAll()
    },
    /** Gives the list away, and begins anew with what its user has made of it. */
    take() {
      untickAll()
      void nextTick(restore)
      return picked.value
    },
    discard() {
      restore()
      untickAll()
    },
    tickedDepartments,
    tickDepartment,
  }
}
