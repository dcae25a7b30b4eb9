import { targetLevels, targetStandards, targetTypes } from '../../../facts/customers'
import { activitiesOf, kindNames } from '../../common/marketing/activities'
import { own } from '../../common/organisation/access'
import { departmentPath } from '../../common/organisation/departments'
import type { Page } from '../../common/page'
import { momentOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import { staffTreeOf, type StaffNode } from '../staffTree'
import type { LeadTarget } from './records'
import {
  copyTarget,
  dividedOf,
  faultOfShares,
  isCount,
  removeTarget,
  saveShares,
  sharesAfter,
  type SentShare,
} from './shares'
import { departmentsOf, sharesOf, targetNode } from './targetNode'

export const leadTargetsPage = {
  directory: '客资',
  name: '客资目标',
  url: '/leadTargets',
  roles: ['前台', '门市', '网销', '邀约'],
  rights: { CRM_SET_TARGETS: { name: '制定目标', roles: [] } },
} satisfies Page
const toRead = leadTargetsPage.url
const toChange = 'CRM_SET_TARGETS'

type Sent = Partial<Omit<LeadTarget, 'objectNum'>> & { objectNum?: number | string; children?: SentShare[] }

const refused = (msg: string) => refuse(msg, { code: 10 })
const gone = () => refused('该目标已被删除')
const monthOf = (sent: unknown) => momentOf(sent) && `${momentOf(sent).slice(0, 7)}-01 00:00:00`

function faultOfHead(call: Call<Sent>, stored?: Readonly<LeadTarget>) {
  const { objectTitle, managerId, objectNum } = call.body
  // somebody who works elsewhere by now keeps the target: a person's has no other manager to choose
  const isNewManager = Number(managerId) !== stored?.managerId
  if (!objectTitle?.trim()) return '请输入目标名称'
  if (isNewManager && !own(call, 'clerks', managerId)) return '请选择目标负责人'
  if (!isCount(objectNum)) return '请输入目标数量'
}

/** A store has one target for a time and an indicator. */
function isSetAlready(
  { collection, store }: Call<Sent>,
  key: Pick<LeadTarget, 'startTime' | 'activityId' | 'objectStandard'>,
) {
  const { startTime, activityId, objectStandard } = key
  return (
    collection('leadTargets').where({ storeId: store.id, parentId: 0, startTime, activityId, objectStandard }).length >
    0
  )
}

function search(call: Call) {
  const isWithin = ({ departmentId, clerkId }: LeadTarget, id: unknown) =>
    (clerkId ? departmentsOf(call, clerkId) : departmentPath(call, departmentId)).includes(Number(id))
  /** A target concerns whoever has it or a share of it. */
  const concerns =
    (isTheirs: (target: LeadTarget, id: unknown) => boolean) =>
    (target: LeadTarget, id: unknown): boolean =>
      isTheirs(target, id) || sharesOf(call, target).some((share) => concerns(isTheirs)(share, id))
  const found = filterRows(call.collection('leadTargets').where({ storeId: call.store.id }), call.body, {
    objectLevel: true,
    objectStandard: true,
    activityId: true,
    startTime: ({ startTime }, month) => startTime === monthOf(month),
    departmentId: concerns(isWithin),
    clerkId: concerns(({ clerkId, managerId }, id) => [clerkId, managerId].includes(Number(id))),
  })
  return ok(found.map((target) => targetNode(call, target, call.clerk.id)))
}

function create(call: Call<Sent>) {
  const { body, store } = call
  const objectType = Number(body.objectType)
  const objectStandard = Number(body.objectStandard)
  const isTyped = Object.values<number>(targetTypes).includes(objectType)
  if (!isTyped || !Object.values<number>(targetStandards).includes(objectStandard)) {
    return refused('请选择目标类型和指标')
  }
  const shares = sharesAfter([], body.children)
  // without a number of its own, a target is what its shares add up to
  body.objectNum ??= dividedOf(shares)
  const target = {
    storeId: store.id,
    parentId: 0,
    objectLevel: targetLevels.store,
    departmentId: 0,
    clerkId: 0,
    objectType,
    objectStandard,
    objectTitle: body.objectTitle!,
    objectNum: Number(body.objectNum),
    startTime: objectType === targetTypes.month ? monthOf(body.startTime) : '',
    activityId: objectType === targetTypes.activity ? (own(call, 'activities', body.activityId)?.id ?? 0) : 0,
    managerId: Number(body.managerId),
  }
  if (!target.startTime && !target.activityId) return refused('请选择目标时间或活动')
  if (isSetAlready(call, target)) return refused(`${target.startTime ? '该月' : '该活动'}已有相同指标的目标`)
  const fault = faultOfHead(call) ?? faultOfShares(call, target, shares)
  if (fault) return refused(fault)
  saveShares(call, call.collection('leadTargets').insert(target), shares)
  return ok()
}

function edit(call: Call<Sent>) {
  const { body } = call
  const target = own(call, 'leadTargets', body.id)
  if (!target) return gone()
  const head = { objectTitle: body.objectTitle!, objectNum: Number(body.objectNum), managerId: Number(body.managerId) }
  const shares = sharesAfter(sharesOf(call, target), body.children)
  const fault = faultOfHead(call, target) ?? faultOfShares(call, { ...target, ...head }, shares)
  if (fault) return refused(fault)
  const parent = call.collection('leadTargets').find(target.parentId)
  const room = parent ? parent.objectNum - dividedOf(sharesOf(call, parent)) + target.objectNum : Infinity
  if (head.objectNum > room) return refused(`上级目标最多还能分配 ${room}`)
  saveShares(call, call.collection('leadTargets').patch(target.id, head)!, shares)
  return ok()
}

function copy(call: Call<Sent>) {
  const target = own(call, 'leadTargets', call.params.id)
  const startTime = monthOf(call.body.startTime)
  if (!target) return gone()
  if (target.parentId || !target.startTime || !startTime) return refused('只能把门店的月度目标复制到另一个月')
  if (isSetAlready(call, { ...target, startTime })) return refused('该月已有相同指标的目标')
  copyTarget(call, target, { startTime, parentId: 0 })
  return ok()
}

function remove(call: Call) {
  const target = own(call, 'leadTargets', call.params.id)
  if (target) removeTarget(call, target)
  return target ? ok() : gone()
}

const onlyDepartments = (nodes: StaffNode[]): StaffNode[] =>
  nodes.flatMap((node) => (node.subList ? { ...node, subList: onlyDepartments(node.subList) } : []))

function activityGroups(call: Call) {
  const activities = activitiesOf(call, call.store.id)
  const types = new Set(activities.map(({ activityType }) => activityType))
  return [...types].map((type) => ({
    type,
    typeName: kindNames[type],
    activityList: activities
      .filter(({ activityType }) => activityType === type)
      .map(({ id, shareTitle: title, activityStime: startTime, activityEtime: endTime }) => ({
        id,
        title,
        startTime,
        endTime,
      })),
  }))
}

export const leadTargetEndpoints = [
  route('post', 'object/search', toRead, search),
  route('get', 'object/list/activity', toRead, (call) => ok(activityGroups(call))),
  route('get', 'object/list/clerk', toRead, (call) => ok(staffTreeOf(call, call.store.id))),
  route('get', 'object/list/department', toRead, (call) => ok(onlyDepartments(staffTreeOf(call, call.store.id)))),
  // the marketing board asks for the same
  route('get', 'data/select/clerk', [toRead, '/marketingBoard'], (call) => ok(staffTreeOf(call, call.store.id))),
  route('post', 'object/create', toChange, create),
  route('post', 'object/edit', toChange, edit),
  route('post', 'object/copy/:id', toChange, copy),
  route('delete', 'object/delete/:id', toChange, remove),
]
