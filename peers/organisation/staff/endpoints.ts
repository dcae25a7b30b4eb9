import { staffStates } from '../../../facts/organisation'
import { accountKeepers } from '../../common/callers'
import { allowed, notAllowed, outOfReach, reach, type Caller } from '../../common/organisation/access'
import { accountHolder } from '../../common/organisation/accounts'
import { isAtWork } from '../../common/organisation/presence'
import { blankClerk, hashPassword, type Clerk } from '../../common/organisation/records'
import { isVisitor, rolesOf } from '../../common/organisation/rights'
import { isMobile } from '../../common/textCodes'
import { remindOfLeftBehind } from '../../customers/remind'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { isAboveUser, refusalOfRoles } from '../roles/offered'
import { followHead } from '../stores/groupHead'
import { changeClerk, gone, idsOf, isSameSet, rightsKeepers } from './changeClerk'
import { dismiss } from './leaving'
import { clerkRow, reachedClerk } from './rows'

/** The three staff pages have the same buttons; the operator keeps the accounts of all stores. */
const onStaffPages = (action: string) => [
  ...['administratorlist', 'storeStaff', 'groupStaffList'].map((page) => `${page}_${action}`),
  accountKeepers,
]

const switches = [
  'status',
  'isRead',
  'isManage',
  'isManager',
  'orderSystemAffirm',
  'orderSystemDelScheme',
  'customerScheduleInform',
] as const

interface StaffForm extends Partial<Record<(typeof switches)[number], number>> {
  userId?: number
  storeId?: number
  name?: string
  account?: string
  password?: string
  headUrl?: string
  clerkQrCode?: string
  roleIds?: unknown[]
  departmentIds?: number[] | null
}

/** Not every form has every switch and the department: what is missing stays. A missing picture was removed. */
function fieldsOf(form: StaffForm) {
  const { name = '', account = '', password, headUrl = '', clerkQrCode = '', departmentIds } = form
  const fields: Partial<Clerk> & Pick<Clerk, 'name' | 'account'> = { name: name.trim(), account, headUrl, clerkQrCode }
  for (const field of switches) if (form[field] !== undefined) fields[field] = Number(form[field]) === 1 ? 1 : 0
  if (password?.trim()) fields.passwordHash = hashPassword(password)
  if (departmentIds !== undefined) fields.departmentId = Number(departmentIds?.at(-1) ?? 0)
  if (fields.departmentId === 0) fields.isManager = 0
  return fields
}

/** `known` is the account that somebody has: the head of a group may sign in with a word. */
function refusalOfFields(
  call: Caller,
  storeId: number,
  { name, account, departmentId }: ReturnType<typeof fieldsOf>,
  known?: string,
) {
  if (!name) return refuse('用户名不能为空')
  if (account !== known && !isMobile(account)) return refuse('请输入正确的手机号')
  const isKnown = !departmentId || call.collection('departments').find(departmentId)?.storeId === storeId
  return isKnown ? undefined : refuse('所选部门不存在或已删除')
}

const accountTaken = () => refuse('该手机号已被其他账号使用')

function addClerk(call: Call<StaffForm>) {
  const { collection, body } = call
  const store = reach(call, body.storeId)
  if (!store) return outOfReach()
  const fields = fieldsOf(body)
  const roleIds = idsOf(body.roleIds)
  const refusal = refusalOfFields(call, store.id, fields) ?? refusalOfRoles(call, store.id, [], roleIds)
  if (refusal) return refusal
  if (!fields.passwordHash) return refuse('密码不能为空')
  // someone who has only looked around so far is taken on with the account that they have
  const known = accountHolder(call, fields.account)
  if (known && !isVisitor(known)) return accountTaken()
  if (known) collection('sessions').removeWhere({ clerkId: known.id })
  // whoever comes back finds their customers and what they have earned; a phone alone may have passed to somebody else
  const { account, name } = fields
  const returning = known
    ? undefined
    : collection('clerks').where({ storeId: store.id, account, name, isDel: 1 }).at(-1)
  const { id, createTime = momentText() } = returning ?? { id: known?.id }
  const clerk = { ...blankClerk, ...fields, id, storeId: store.id, roleIds, createTime, leftTime: undefined }
  return ok(clerkRow(call, collection('clerks').save(clerk)))
}

function editClerk(call: Call<StaffForm>) {
  const { collection, body } = call
  const clerk = reachedClerk(call, body.userId)
  if (!clerk) return gone()
  if (isAboveUser(call, rolesOf(call, clerk))) return refuse('不能修改级别高于自己的员工')
  const fields = fieldsOf(body)
  const isSelf = clerk.id === call.clerk.id
  const refusal = refusalOfFields(call, clerk.storeId, fields, clerk.account)
  if (refusal) return refusal
  if ((accountHolder(call, fields.account) ?? clerk) !== clerk) return accountTaken()
  if (isSelf && fields.status === staffStates.disabled) return refuse('不能禁用自己的账号')
  const seesMore = fields.isRead === 1 && clerk.isRead === 0
  if (isSelf && seesMore && !allowed(call, rightsKeepers)) return refuse('不能给自己开通查看客户手机号的权限')

  // forms without roles send an empty list
  const roleIds = idsOf(body.roleIds)
  if (roleIds.length && !isSameSet(roleIds, clerk.roleIds)) {
    if (!allowed(call, rightsKeepers, 'groupStaffList_edit')) return notAllowed()
    const roleRefusal = refusalOfRoles(call, clerk.storeId, clerk.roleIds, roleIds)
    if (roleRefusal) return roleRefusal
    Object.assign(fields, { roleIds, granted: [], withheld: [] })
  }
  const isLeaving = fields.status === staffStates.disabled && isAtWork(clerk)
  if (isLeaving) fields.leftTime = momentText()
  const lockOut = changeClerk(call, clerk, fields)
  if (lockOut) return lockOut
  followHead(call, clerk)
  const saved = collection('clerks').find(clerk.id)!
  if (fields.status === staffStates.disabled || fields.passwordHash) {
    const sessions = collection('sessions').where({ clerkId: clerk.id })
    for (const { id, token } of sessions) if (token !== call.token) collection('sessions').remove(id)
  }
  if (isLeaving) remindOfLeftBehind(call, saved)
  return ok(clerkRow(call, saved))
}

function deleteClerk(call: Call) {
  const clerk = reachedClerk(call, call.params.id)
  if (!clerk) return gone()
  if (clerk.id === call.clerk.id) return refuse('不能删除自己的账号')
  if (isAboveUser(call, rolesOf(call, clerk))) return refuse('不能删除级别高于自己的员工')
  const lockOut = changeClerk(call, clerk, { status: staffStates.disabled })
  if (lockOut) return lockOut
  dismiss(call, clerk)
  followHead(call, clerk)
  if (isAtWork(clerk)) remindOfLeftBehind(call, clerk)
  return ok(null, '删除成功')
}

export const staffEndpoints = [
  route('get', 'sorvane/StoreClerk/edit/:id/:storeId', 'everybody', (call) => {
    const isOwn = Number(call.params.id) === call.clerk.id
    const clerk = isOwn || allowed(call, ...onStaffPages('edit')) ? reachedClerk(call, call.params.id) : undefined
    return clerk ? ok({ model: clerkRow(call, clerk), roleIds: clerk.roleIds.join() }) : gone()
  }),
  route('post', 'sorvane/StoreClerk/save', onStaffPages('save'), addClerk),
  route('post', 'sorvane/StoreClerk/dictClerk', onStaffPages('edit'), editClerk),
  route('delete', 'sorvane/StoreClerk/delete/:id/:storeId', onStaffPages('delete'), deleteClerk),
  route('delete', 'sorvane/storeClerk/:id', onStaffPages('delete'), deleteClerk),
]
