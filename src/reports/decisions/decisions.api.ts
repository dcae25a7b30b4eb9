import { storeApi } from '@/common/apis'
import { optionSource } from '@/core/blocks'
import { mapData } from '@/core/request'

/** What an analysis is narrowed by; each offers what its query begins with. */
export interface DecisionQuery {
  startDate: string
  endDate: string
  minMoney?: number | string | null
  maxMoney?: number | string | null
  /** The kind of package. */
  seryLabelId?: number | ''
  serviceTypeIds?: number[]
  channelIds?: number[]
  clerkIds?: number[]
  /** 0 for everybody. */
  clerkStatus?: number
  /** The post whose people are analysed; empty for any. */
  type?: string
  /** Which photos count. */
  checkType?: number
  /** What is counted: products, orders, or both. */
  timeType?: number
}

/** Which fields a row has is up to the analysis. Those with `clerkId` -1 are totals. */
export type DecisionRow = Record<string, string | number | null>

/** How the analysis of shootings differs from the others. */
interface ShootingRows {
  photoAnalyzeData: DecisionRow[] | null
  /** How much one person has shot on the average. */
  avgDigestion: number | string | null
}

const analyses = storeApi.with({ heedsNoCode: 'shown' })
/** Where there are no rows, the service may say so in words, under any code. Only the selection figures take the last field. */
export async function loadDecision(path: string, query: DecisionQuery & { isLastChooseAchievement?: number }) {
  const { clerkStatus, ...fields } = query
  const sent = { ...fields, ...(clerkStatus && { clerkStatus }) }
  return mapData(
    await analyses.post<DecisionRow[] | ShootingRows | string | null>(`/sorvane/dataReport/${path}`, sent),
    (found) => {
      const shootings = typeof found === 'object' && !Array.isArray(found) ? found : undefined
      const rows = shootings ? shootings.photoAnalyzeData : found
      const all = Array.isArray(rows) ? rows : []
      return {
        list: all.filter(({ clerkId }) => clerkId !== -1),
        totals: all.filter(({ clerkId }) => clerkId === -1),
        avgDigestion: shootings?.avgDigestion,
      }
    },
  )
}

export interface ServiceTypeNode {
  id?: number
  name?: string
  childList: ServiceTypeNode[] | null
}
interface TreeNode {
  id: number
  name: string
  subList?: TreeNode[] | null
}
/** A level without names gives its place to what lies below it. */
const treeOf = (nodes: ServiceTypeNode[]): TreeNode[] =>
  nodes.flatMap(({ id, name, childList }) =>
    id === undefined || !name ? treeOf(childList ?? []) : { id, name, subList: childList && treeOf(childList) },
  )

const loadServiceTypes = async () =>
  mapData(await storeApi.get<{ serviceId: number; serviceName: string }[] | null>('/serviceType/findList'), (types) =>
    types?.map(({ serviceId: id, serviceName: name }): TreeNode => ({ id, name })),
  )

/** The store's service types below their kinds of business, or alone where the service names no kinds. */
export const serviceTypeTree = optionSource(async () => {
  const tree = mapData(await storeApi.get<ServiceTypeNode[] | null>('/serviceType/getTree'), (found) =>
    treeOf(found ?? []),
  )
  return tree.ok && !tree.data.length ? loadServiceTypes() : tree
})
