import type { CascaderOption } from 'element-plus'
import { ref, shallowRef } from 'vue'
import { useLatest } from '../../blocks'
import { toast } from '../../feedback'
import { signedInUser } from '../../session'
import { findStaff, loadDepartments, type Department, type StaffRow } from './staff.api'

/** People as the host keeps them: ids and names at the same positions, the main one first. */
export interface ClerkObj {
  ids: (number | string)[]
  namesArr: string[]
}

/** Someone from the table, or handed in by the host. */
export interface ChosenStaff extends Partial<StaffRow> {
  id: number
  name: string
  isMaster?: ''
}

const toOption = ({ id, departmentName, departmentList }: Department): CascaderOption => ({
  value: id,
  label: departmentName,
  ...(departmentList?.length && { children: departmentList.map(toOption) }),
})

export function useStaffDialog() {
  const { storeId } = signedInUser()

  const searchText = ref('')
  /** From the top department down to the chosen one. */
  const departmentPath = ref<(number | '')[] | null>([])
  const rows = shallowRef<StaffRow[]>([])
  const loading = ref(false)
  const latest = useLatest()
  /** Everyone seen so far: the host hands in no more than ids and names. */
  const known = new Map<string, StaffRow>()

  async function search() {
    loading.value = true
    const departmentId = departmentPath.value?.at(-1) ?? ''
    const result = await latest(findStaff({ storeId, searchParam: searchText.value, departmentId }))
    if (!result) return
    loading.value = false
    if (!result.ok) return
    rows.value = result.data.content
    for (const row of rows.value) known.set(String(row.id), row)
  }

  const departments = shallowRef<CascaderOption[]>([])
  async function openDepartments() {
    const result = await loadDepartments(storeId)
    if (result.ok) departments.value = [{ value: '', label: '所有部门' }, ...result.data.map(toOption)]
  }

  const chosen = shallowRef<ChosenStaff[]>([])
  const without = (index: number) => chosen.value.filter((_, position) => position !== index)

  void search()
  void openDepartments()

  return {
    searchText,
    departmentPath,
    departments,
    rows,
    loading,
    search,
    chosen,
    start({ ids, namesArr }: ClerkObj) {
      chosen.value = ids.map((id, index) => ({ id: Number(id), name: namesArr[index] ?? '', isMaster: '' }))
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
