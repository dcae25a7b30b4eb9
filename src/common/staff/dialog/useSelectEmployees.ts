import { computed, ref, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { departmentChoices, useDepartments } from '../departments/useDepartments'
import { findStaff, type StaffRow } from './staff.api'

/** People as the host keeps them: ids and names at the same positions, the main one first. */
export interface GivenStaff {
  ids: (number | string)[]
  names: string[]
}

/** Someone from the table, or handed in by the host. */
export interface ChosenStaff extends Partial<StaffRow> {
  id: number
  name: string
  isMaster?: ''
}

export function useSelectEmployees() {
  const { storeId } = signedInUser()

  const searchText = ref('')
  /** From the top department down to the chosen one. */
  const departmentPath = ref<(number | '')[] | null>([])
  /** Everyone seen so far: the host hands in no more than ids and names. */
  const known = new Map<string, StaffRow>()
  const staff = useList(
    async () => {
      const departmentId = departmentPath.value?.at(-1) ?? ''
      const found = await findStaff({ storeId, searchParam: searchText.value, departmentId })
      return mapData(found, (page) => {
        const content = page?.content ?? []
        for (const row of content) known.set(String(row.id), row)
        return content
      })
    },
    { about: () => departmentPath.value?.at(-1) || '' },
  )

  const tree = useDepartments()
  const departments = computed(() => [{ value: '', label: '所有部门' }, ...departmentChoices(tree.items)])

  const chosen = shallowRef<ChosenStaff[]>([])
  const without = (index: number) => chosen.value.filter((_, position) => position !== index)

  return {
    searchText,
    departmentPath,
    departments,
    staff,
    chosen,
    start({ ids, names }: GivenStaff) {
      chosen.value = ids.map((id, index) => ({ id: Number(id), name: names[index] ?? '', isMaster: '' }))
    },
    add(row: StaffRow) {
      if (chosen.value.some(({ id }) => id === row.id)) toast.warning('该人员已存在')
      else chosen.value = [...chosen.value, row]
    },
    makeFirst(index: number) {
      chosen.value = [chosen.value[index]!, ...without(index)]
    },
    remove(index: number) {
      chosen.value = without(index)
    },
    /** The list for the host, with all that is known of each person. */
    result: () => chosen.value.map((person) => ({ ...known.get(String(person.id)), ...person })),
  }
}
