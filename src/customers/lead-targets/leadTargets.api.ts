import { marketing } from '@/common/apis'
import { codeTable } from '@/core/blocks'
import { get, mapData, post, type RequestDescriptor } from '@/core/request'
import * as codes from '@facts/customers'

export const kinds = codeTable(codes.targetTypes, {
  month: '月度目标',
  activity: '活动目标',
})

export const indicators = codeTable(codes.targetStandards, {
  all: '毛客资',
  valid: '有效客资',
})

export const levels = codeTable(codes.targetLevels, {
  store: '门店目标',
  department: '部门目标',
  person: '个人目标',
})

type Id = number | '' | null

/** The part of a target that a department or a person is to win. */
export interface Share {
  objectLevel: number | null
  objectNum: number | string
  departmentId?: Id
  /** The way to the choice in its picker. */
  departmentStr?: number[] | null
  clerkId?: Id
  clerkStr?: number[] | null
  /** The department or person, of a share that is saved. */
  levelName?: string
  /** "1": added in the dialog and not saved yet. */
  deteShow?: '1'
}

export interface TargetForm extends Share {
  objectType: number | ''
  objectStandard: number | ''
  objectTitle: string
  /** The first moment of a monthly target's month. */
  startTime: string | null
  activityId: Id
  activityStr: number[] | null
  managerId: Id
  managerStr: number[] | null
  children: Share[]
}

/** A node of a chart; one without a level is a mere label. */
export interface LeadTarget extends TargetForm {
  id: number
  objName?: string
  activityTitle: string | null
  managerHeadUrl: string | null
  /** The store, department or person whose target it is. */
  levelName: string
  /** In percent. */
  resultRate: number
  isCurrent: boolean
  children: LeadTarget[]
}

export interface TargetQuery {
  objectLevel: number
  startTime: string
  objectStandard: number | ''
  activityId: Id
  departmentId: Id
  clerkId: Id
}

export const departmentType = 1
export interface OrgNode {
  id: number
  name: string
  type: number
  subList?: OrgNode[] | null
}

export interface ActivityGroup {
  type: number
  typeName: string
  activityList: { id: number; title: string; startTime: string; endTime: string }[] | null
}

const load = <T>(request: RequestDescriptor) => marketing.anyCode.send<T>(request)
const save = (request: RequestDescriptor) => marketing.send(request)
/** Of these only the refusals have codes of their own. */
const refusalCodes = [10, 500]
const base = '/renren-fast/object'

/** Not every service writes a list for those without shares. */
const withShares = (targets: LeadTarget[] | null | undefined): LeadTarget[] =>
  (targets ?? []).map((target) => ({ ...target, children: withShares(target.children) }))

export const searchTargets = async (query: TargetQuery) =>
  mapData(
    await load<LeadTarget[] | null>(post(`${base}/search`, { ...query, objectLevel: String(query.objectLevel) })),
    withShares,
  )

export const loadActivityGroups = () => load<ActivityGroup[] | null>(get(`${base}/list/activity`))
export const loadPersonTree = () => load<OrgNode[] | null>(get(`${base}/list/clerk`))
export const loadDepartmentTree = () => load<OrgNode[] | null>(get(`${base}/list/department`))
export const loadOrganisation = () => load<OrgNode[] | null>(get('/renren-fast/data/select/clerk'))

export const createTarget = (form: TargetForm) =>
  save(
    post(`${base}/create`, {
      ...form,
      objectType: String(form.objectType),
      objectStandard: String(form.objectStandard),
    }),
  )

export const saveTarget = (target: TargetForm) => save(post(`${base}/edit`, target))

export const savePersonTarget = ({ objectTitle, objectNum, id, managerId }: LeadTarget) =>
  marketing.post(`${base}/edit`, { objectTitle, objectNum, id, managerId }, { refusalCodes })

export const copyTarget = (id: number, startTime: string) =>
  marketing.post(`${base}/copy/${id}`, { startTime }, { refusalCodes })

export const deleteTarget = (id: number) => save({ url: `${base}/delete/${id}`, method: 'delete' })
