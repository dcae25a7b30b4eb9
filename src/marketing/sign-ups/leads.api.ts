import type { CascaderOption } from 'element-plus'
import { isOrderKind } from '@/common/activities'
import { marketing } from '@/common/apis'
import type { ImportSummary } from '@/common/sheet-import'
import type { PageRequest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import { sessionToken } from '@/core/session'
import { settings } from '@/core/settings'
import { loadActivityTree, type ActivityOption } from '../activityTree.api'
import { fromLeads, type LeadRow } from './signUp'
import type { Rights, SignUpPage } from './signUps.api'

const path = '/renren-fast/jia/table/'

export interface LeadQuery {
  searchParams: string
  /** Kind and activity. */
  activity: number[]
  startTime: string
  endTime: string
  /** Whether a customer's invitation brought them. */
  isInviter: number | ''
  salesStatus: number | ''
  auditStatus: number | ''
  /** Department and person. */
  clerks: number[][]
  customerStyle: number | ''
}

/** Stands in the trees where the service names nobody in particular. */
const nobody = -99
const chosen = (id?: number) => (Number(id) === nobody ? '' : (id ?? ''))
const activityOf = ([activityType, activityId]: number[]) => ({
  activityType: chosen(activityType),
  activityId: chosen(activityId),
})

/** Summary and export are of all that is found; the service reads a page there, too. */
const firstPage = { pageNumber: 1, pageSize: 10 }

/** What list, summary and export ask for alike. */
function selectionOf(query: LeadQuery) {
  const { activity, clerks, customerStyle: _, ...others } = query
  return { ...others, ...activityOf(activity), clerkIdList: clerks.map((branch) => branch.at(-1)) }
}

interface ListReply {
  data?: { list?: LeadRow[] | null; total?: number } | null
  isPermission?: Rights | null
}

/** The sign-ups of all activities whose customers invite friends. */
export const loadLeads = async (query: LeadQuery & PageRequest) =>
  mapData(
    await marketing.post<ListReply>(
      `${path}allActivityTableList`,
      { ...selectionOf(query), customerStyle: query.customerStyle },
      { fields: { auditStatus: 'text' }, whole: true },
    ),
    ({ data, isPermission }): SignUpPage => ({
      content: (data?.list ?? []).map(fromLeads),
      totalElements: data?.total ?? 0,
      rights: isPermission ?? {},
    }),
  )

/** Each service tells what it counts. */
type LeadSummary = Partial<Record<'signUpNum' | 'validNum' | 'waitingNum' | 'salesNum' | 'payMoney', number>>

export const loadSummary = (query: LeadQuery) =>
  marketing.post<LeadSummary>(`${path}allActivityTableData`, { ...selectionOf(query), ...firstPage })

/** The address of a spreadsheet of the ticked rows, or of all that are found. */
export const exportLeads = (query: LeadQuery, orderIdList: number[]) =>
  marketing.post<string>(`${path}allActivityTableListExport`, { ...selectionOf(query), ...firstPage, orderIdList })

/** The activities whose customers invite friends. */
export const loadActivities = async () =>
  mapData(await loadActivityTree(), (tree) =>
    (tree ?? []).filter(({ value }) => Number(value) === nobody || !isOrderKind(value)),
  )

/** Without the entries that stand for all of a kind: nobody can be entered for those. */
export const singleActivities = (tree: readonly ActivityOption[]) =>
  tree.flatMap((kind) => {
    const children = kind.children?.filter(({ value }) => Number(value) !== nobody)
    return children?.length ? [{ ...kind, children }] : []
  })

interface StaffGroup {
  id: number | ''
  value: string
  clerks: { id: number | ''; value: string }[] | null
}

/** Departments and their staff; none where the service answers 0. One without staff would pass for a person. */
export const loadStaffTree = async () =>
  mapData(await marketing.post<StaffGroup[] | 0>(`${path}getClerkInfo`), (groups): CascaderOption[] =>
    (groups || []).flatMap(({ id, value, clerks }) =>
      clerks?.length
        ? {
            value: id || nobody,
            label: value,
            children: clerks.map((clerk) => ({ value: clerk.id || nobody, label: clerk.value })),
          }
        : [],
    ),
  )

export interface LeadForm {
  name: string
  phone: string
  inviterPhone: string
  activityPath: number[]
}

export const addLead = ({ name, phone: phoneNumber, inviterPhone, activityPath }: LeadForm) =>
  marketing.post(`${path}singleOrderImport`, { name, phoneNumber, inviterPhone, ...activityOf(activityPath) })

export interface LeadImport extends ImportSummary {
  /** Of a spreadsheet with those that weren't taken. */
  url?: string
}

interface ImportReply {
  code: number
  msg?: string
  url?: string
  rightCount?: number
  errorCount?: number
}

const uploadService = marketing.with({
  headers: () => ({ erpToken: sessionToken.get() ?? '', responseType: 'blob' }),
})

/** A reply that names no spreadsheet is a refusal: then nothing was taken. */
export async function importLeads(file: File): Promise<CallResult<LeadImport>> {
  const form = new FormData()
  form.append('file', file, file.name)
  const url = new URL(`${settings.uploadBaseUrl}market/leads/import`, location.href).href
  const result = await uploadService.post<ImportReply>(url, form, {
    fields: { code: 'number' },
    envelope(body) {
      const reply = body as ImportReply | null
      if (reply?.code === undefined) return undefined
      return { code: reply.url ? 0 : Number(reply.code), msg: reply.msg ?? '', data: reply }
    },
  })
  return mapData(result, ({ rightCount, errorCount, url: refused }) => ({
    successNum: rightCount,
    failNum: errorCount ?? 0,
    url: refused,
  }))
}
