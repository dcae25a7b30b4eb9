import type { FormItemRule } from 'element-plus'
import { signedInUser, storedUser } from '@/common/session'
import { storeDepartments, type Role } from '@/common/staff'
import { filledForm, reloadOptions, useFormDialog } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { idsOf } from '../roles/ticks'
import { blankStaffForm, loadPerson, savePerson, type StaffForm } from './staffForm.api'
import type { StaffFormDefinition } from './staffForms'

interface Subject {
  definition: StaffFormDefinition
  storeId: number
  /** None for a new person. */
  personId?: number
  departmentIds?: number[]
}

/** Opens the form of a staff member at once. */
export function useStaffForm({ definition, storeId, personId, departmentIds = [] }: Subject, saved: () => void) {
  const blank = () => ({ ...blankStaffForm(storeId), departmentIds: [...departmentIds] })

  const load = async () =>
    mapData(await loadPerson(personId!, storeId, definition), ({ model, roleIds }): StaffForm =>
      filledForm(blank(), {
        ...model,
        storeId: model.storeId ?? storeId,
        mobile: model.account,
        password: '',
        roleIds: definition.rolesInEdit ? idsOf(roleIds).map(Number) : [],
      }),
    )

  const fields = Object.entries(definition.fields)

  const { clerkQrCode: qrCode }: StaffFormDefinition['fields'] = definition.fields
  const whenNew = (message: string) => (personId ? [] : [required(message)])
  const repeatsPassword: FormItemRule = {
    message: '确认密码与密码输入不一致',
    trigger: 'blur',
    validator: (_, text): boolean => text === dialog.form.password,
  }

  const dialog = useFormDialog({
    blank,
    load,
    labels: Object.fromEntries(fields.map(([name, { label }]) => [name, label])),
    sets: ['roleIds'],
    together: { departmentIds: ['isManager'] },
    rules: {
      name: required('用户名不能为空'),
      mobile: required('手机号不能为空'),
      password: whenNew('密码不能为空'),
      repeatedPassword: [...whenNew('确认密码不能为空'), repeatsPassword],
      headUrl: required('请上传图片', 'change'),
      clerkQrCode: qrCode?.required ? required(qrCode.required, 'change') : [],
      roleIds: required('请至少选择一个角色', 'change'),
    },
    save: (form) => savePerson(personId, form, definition),
    okText: '操作成功',
    saved(person) {
      const user = signedInUser()
      if (personId === user.clerkId && person?.headUrl) storedUser.set({ ...user, headUrl: person.headUrl })
      void reloadOptions(storeDepartments)
      saved()
    },
  })
  void (personId ? dialog.edit(blank()) : dialog.add())
  return dialog
}

/** Other roles bring their own rights: what somebody has been given or refused beside those that they had is gone. */
export async function confirmNewRights() {
  const isConfirmed = await ask('修改角色将重置高级权限？', { title: '友情提示' })
  if (!isConfirmed) toast.info('已取消操作')
  return isConfirmed
}

/** The manager's role is neither given nor taken without a question. */
export async function confirmRole({ role, isTicked }: { role: Role; isTicked: boolean }) {
  if (role.name !== '店长') return true
  const isConfirmed = await ask(
    isTicked ? '此操作店长拥有所有权限, 是否继续?' : '取消店长后该账户将失去大部分权限, 是否继续?',
  )
  if (isConfirmed) toast.success('操作成功!')
  else toast.info('已取消删除')
  return isConfirmed
}
