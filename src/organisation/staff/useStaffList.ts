import { computed } from 'vue'
import { signedInUser } from '@/common/session'
import { runDelete, usePagedList, useShownAgain } from '@/core/blocks'
import { ruledBy, type RowAction } from '@/core/grid'
import type { Place } from '../organisation-panel/nodes'
import { useStaffDialog } from '../staff-form/dialogs'
import type { StaffFormDefinition } from '../staff-form/staffForms'
import { deletePerson, loadStaff, type StaffMember, type StaffQuery } from './staff.api'

interface StaffListDefinition {
  form: StaffFormDefinition
  /** What the flags of its buttons begin with; none where whoever sees the list may do all. */
  page?: string
  editText?: string
  load?: typeof loadStaff
  remove?: typeof deletePerson
  /** The usual one unless given. */
  deletionQuestion?: string
  /** The user's own unless given. */
  storeId?: number
  size?: number
  /** Loads again what else on the page counts people. */
  changed?: () => unknown
  /** What the form of a new person begins with in the chosen place. */
  beginning?: (place: Place) => { storeName?: string; departmentIds: number[] }
}

const nowhere = { departmentId: undefined, groupId: undefined, roleId: undefined }

/** The staff of a store, or of a place in it, with adding, editing and deleting. */
export function useStaffList(definition: StaffListDefinition) {
  const {
    form,
    page,
    editText = '修改',
    load = loadStaff,
    remove: sendDelete = deletePerson,
    size,
    changed,
    deletionQuestion,
    beginning,
  } = definition
  const { storeId: firstStoreId = signedInUser().storeId } = definition
  const placeOf = ({ storeId, departmentId, groupId, roleId }: Place) => ({ storeId, departmentId, groupId, roleId })

  const list = usePagedList({
    load,
    defaults: (): StaffQuery => ({ searchParam: '', status: '', storeId: firstStoreId, ...nowhere }),
    keptOnReset: ['storeId'],
    about: placeOf,
    size,
  })
  const place = computed<Place>({
    get: () => placeOf(list.query),
    set: (chosen) => Object.assign(list.query, nowhere, chosen),
  })

  const reload = () => Promise.all([list.reload(), changed?.()])
  // the other pages of the area change the same people
  if (changed) useShownAgain(changed)

  const openStaff = useStaffDialog()
  async function edit(person?: StaffMember) {
    const storeId = person?.storeId ?? list.query.storeId
    const subject = person ? { personId: person.id } : beginning?.(place.value)
    if (await openStaff({ definition: form, storeId, ...subject })) await reload()
  }

  const remove = (person: StaffMember) =>
    runDelete({ ask: deletionQuestion, send: () => sendDelete(person), okText: true, after: reload })

  const actions: RowAction<StaffMember>[] = [
    { text: editText, ...(page && ruledBy(page, 'edit')), run: edit },
    {
      text: '删除',
      ...(page && ruledBy(page, 'delete')),
      shown: ({ id }) => id !== signedInUser().clerkId,
      isDanger: true,
      run: remove,
    },
  ]

  return { list, place, reload, edit, actions }
}
