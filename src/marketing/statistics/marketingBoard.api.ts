import { marketingExports, marketing } from '@/common/apis'
import { toOrganisationOptions } from '@/common/trees/treeOptions'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { periods } from '@/core/helpers/dates'
import { mapData } from '@/core/request'

export const periodKinds = codeTable({
  today: { code: 0, text: periods.today.text },
  yesterday: { code: 1, text: periods.yesterday.text },
  thisWeek: { code: 2, text: periods.week.text },
  thisMonth: { code: 3, text: periods.month.text },
  ownRange: { code: 4, text: '自定义' },
})

/** What all blocks of the board are about. */
export interface BoardFilter {
  dateType: CodeOf<typeof periodKinds>
  startTime: string
  endTime: string
  departmentId: number | ''
  clerkId: number | ''
  activityType?: number
  activityId?: number
}

export interface Figures {
  visits: number
  shares: number
  signUps: number
  money: number
  /** By a staff member's own link, and by friends of those who came by it. */
  direct: number
  referred: number
}
interface Averages extends Omit<Figures, 'direct' | 'referred'> {
  people: number
}
export interface Inviter {
  id: number
  name: string
  phone: string
  shareTitle: string
  friends: number
  valid: number
}
export type PersonFigures = Figures & { id: number; name: string }
export type ActivityRow = Figures & { id: number; shareTitle: string; activityType: number }

const call = <T>(path: string, body: object) => marketing.post<T>(`renren-fast/data/${path}`, body)
type Paged = BoardFilter & PageRequest<'list'>
/** To the tables, 0 is a refusal. */
const table = <Row>(path: string, query: Paged) =>
  marketing.post<Page<Row, 'list'>>(`renren-fast/data/table/${path}`, query, { okCode: 1 })

export const loadSummary = (filter: BoardFilter) => call<Figures | null>('recentData', filter)
export const loadAverages = (filter: BoardFilter) => call<Averages | null>('table/clerk/avg', filter)
export const loadInviters = (query: Paged) => table<Inviter>('customer', query)
export const loadPeople = (query: Paged) => table<PersonFigures>('clerk', query)
export const loadActivities = (query: Paged) => table<ActivityRow>('activity', query)
export const exportInviters = (query: Paged) =>
  marketingExports.post<Blob>('renren-fast/data/table/customer/export', query, { responseType: 'blob' })

type Tree = Parameters<typeof toOrganisationOptions>[0]
/** A department and one of the staff may have the same number: each choice is "type:id". */
const withTypes = (tree: Tree): Tree =>
  tree.map(({ id, subList, ...node }) => ({ ...node, id: `${node.type}:${id}`, subList: withTypes(subList ?? []) }))
export const loadOrganisation = async () =>
  mapData(await marketing.get<Tree>('/renren-fast/data/select/clerk'), (tree) =>
    toOrganisationOptions(withTypes(tree ?? [])),
  )
