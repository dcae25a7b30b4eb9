import { contentPlatform } from '@/common/apis'
import { omit } from '@/core/helpers/omit'
import type { Api } from '@/core/request'
import type { StaffForm } from './staffForm.api'

export interface StaffFormField {
  label: string
  /** Of a field that is 0 or 1: what the two are called. */
  choices?: [off: string, on: string]
  isWide?: boolean
  /** Of a text, in characters. */
  longest?: number
  /** What is missing without a picture. */
  required?: string
}

const yesOrNo: StaffFormField['choices'] = ['否', '是']

/** The fields that a form shows, in their order. What it leaves out is saved as it was loaded. */
type Fields = Partial<Record<keyof StaffForm, StaffFormField>>

export interface StaffFormDefinition {
  titles: { add: string; edit: string }
  columns: 1 | 2
  fields: Fields
  /**
   * What becomes of somebody's roles in an edit. Unless given, none are sent, which leaves them as they are. Changed ones
   * (`edited`) have a request of their own; the service of `kept` takes what it is sent, and gets them back.
   */
  rolesInEdit?: 'edited' | 'kept'
  /** In an edit. */
  locksPhone?: boolean
  /** What it neither shows nor sends: the service leaves it as it is. */
  without?: (keyof StaffForm)[]
  /** What answers it: the store service unless given. */
  service?: Api
  /** What an upload calls a picture that it refuses. */
  pictureName?: string
}

const fields = {
  name: { label: '姓名' },
  mobile: { label: '手机号' },
  password: { label: '密码' },
  repeatedPassword: { label: '确认密码' },
  departmentIds: { label: '所属部门' },
  isManager: { label: '是否为部门主管', choices: yesOrNo },
  headUrl: { label: '头像' },
  clerkQrCode: { label: '客服二维码' },
  roleIds: { label: '角色', isWide: true },
  status: { label: '状态', choices: ['禁用', '正常'] },
  isRead: { label: '可看手机号', choices: yesOrNo },
  orderSystemAffirm: { label: '接单系统确板权限', choices: yesOrNo },
  orderSystemDelScheme: { label: '接单系统收藏删除权限', choices: ['禁用', '开启'] },
  customerScheduleInform: { label: '客户预约档期通知', choices: ['关闭', '接收'] },
} satisfies Fields

const ownRights: ('orderSystemAffirm' | 'orderSystemDelScheme' | 'customerScheduleInform')[] = [
  'orderSystemAffirm',
  'orderSystemDelScheme',
  'customerScheduleInform',
]

const ownStore: StaffFormDefinition = { titles: { add: '新增', edit: '修改' }, columns: 2, fields }

export const staffForms = {
  management: { ...ownStore, locksPhone: true },
  ratings: ownStore,
  group: {
    titles: { add: '添加员工', edit: '编辑员工' },
    columns: 1,
    fields: {
      headUrl: fields.headUrl,
      name: fields.name,
      mobile: { label: '电话' },
      password: fields.password,
      departmentIds: { label: '归属部门' },
      roleIds: fields.roleIds,
      status: fields.status,
    },
    rolesInEdit: 'edited',
  },
  /** For the people of a store that is looked after from outside. */
  elsewhere: {
    ...ownStore,
    fields: omit(fields, ...ownRights),
    without: ownRights,
  },
  /** For the people of a store whose use of the products is looked at. */
  storeData: {
    titles: { add: '修改', edit: '修改' },
    columns: 1,
    fields: {
      name: { ...fields.name, longest: 4 },
      mobile: fields.mobile,
      password: fields.password,
      repeatedPassword: fields.repeatedPassword,
      headUrl: fields.headUrl,
      clerkQrCode: { label: '客服码', required: '请上传图片' },
    },
    without: ['departmentIds', 'isManager', 'isRead', ...ownRights],
    service: contentPlatform,
    rolesInEdit: 'kept',
    pictureName: '图片',
  },
} satisfies Record<string, StaffFormDefinition>
