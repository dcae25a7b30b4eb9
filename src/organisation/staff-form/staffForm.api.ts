import { storeApi } from '@/common/apis'
import { uploadTo } from '@/common/uploads'
import { omit } from '@/core/helpers/omit'
import { mapData, type Api } from '@/core/request'
import { loadStaffRights, saveRoles } from '../roles/roles.api'
import type { StaffFormDefinition } from './staffForms'

export const blankStaffForm = (storeId: number) => ({
  name: '',
  /** Also the sign-in account. */
  mobile: '',
  password: '',
  repeatedPassword: '',
  headUrl: '',
  clerkQrCode: '',
  roleIds: [] as number[],
  status: 1,
  /** 1: sees the customers' phone numbers. */
  isRead: 1,
  /** Has no control; it travels back as it came. */
  isManage: 0,
  /** 1: head of the department. */
  isManager: 0,
  storeId,
  /** From the top department down to the person's. */
  departmentIds: [] as number[],
  orderSystemAffirm: 1,
  orderSystemDelScheme: 0,
  customerScheduleInform: 0,
})
export type StaffForm = ReturnType<typeof blankStaffForm>

type Kept = Omit<StaffForm, 'mobile' | 'password' | 'repeatedPassword' | 'roleIds'> & { account: string }
type StoredPerson = { [Field in keyof Kept]?: Kept[Field] | null }

export async function loadPerson(
  id: number,
  storeId: number,
  { service = storeApi, rolesInEdit }: { service?: Api; rolesInEdit?: string } = {},
) {
  const person = await service.anyCode.get<{ model: StoredPerson; roleIds?: unknown }>(
    `sorvane/StoreClerk/edit/${id}/${storeId}`,
    undefined,
    { fields: { isManage: 'number' } },
  )
  if (!rolesInEdit || !person.ok || (person.data.roleIds ?? undefined) !== undefined) return person
  // not every service tells the roles with the person
  return mapData(await loadStaffRights(id, storeId), ({ roleIds }) => ({ ...person.data, roleIds }))
}

/** In an edit, an empty password leaves the one that the person has, and roles that were changed follow by themselves. */
export async function savePerson(
  id: number | undefined,
  form: StaffForm,
  { without = [], service = storeApi, rolesInEdit }: Partial<StaffFormDefinition> = {},
) {
  const changesRoles = id && rolesInEdit === 'edited'
  const sent = { ...omit(form, 'repeatedPassword', ...without), ...(changesRoles && { roleIds: [] }) }
  const path = id ? 'sorvane/StoreClerk/dictClerk' : 'sorvane/StoreClerk/save'
  const saved = await service.post<StoredPerson | null>(
    path,
    { userId: id ?? '', ...sent, account: form.mobile },
    { fields: { isManage: 'number' } },
  )
  if (!saved.ok || !changesRoles) return saved
  return mapData(await saveRoles(id, form.storeId, form.roleIds), () => saved.data)
}

export const uploadStaffPicture = uploadTo('sorvane/file/img/12')
