import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { taskFilterOf } from './taskKinds'

/** Something that an image server does for a round's stage. */
export interface ImageTask {
  id: number
  orderNum: string
  customerName: string
  storeName: string
  clerkName: string
  /** Its queue; an import may have none. */
  type?: number | null
  /** The stage of its photos. */
  status: number
  /** 1: a push that the image server began by itself. */
  pushType?: number | null
  /** What a push that hasn't begun waits for. */
  stageName?: string | null
  importStatus: number
  uploadTime: string
  startTime: string
  finishTime: string
  imgNum?: number | null
  finishNum?: number | null
  successNum?: number | null
  errorNum?: number | null
  syncStoreName?: string | null
  /** Set while it is pinned. */
  topIndex?: number | null
}

export interface TaskQuery {
  /** A queue, or the finished tasks of all. */
  tab: string
  queryText: string
  clerkIds: number[]
  date1: string
  date2: string
  storeGroupIds: number[]
  /** The value of one of `taskKinds`. */
  kind: string | undefined
}

const bodyOf = <Query extends TaskQuery>({ tab: _tab, kind, clerkIds, ...query }: Query) => ({
  ...query,
  ...(clerkIds.length > 0 && { clerkIds }),
  ...taskFilterOf(kind),
})

/** `importStatus` "1" asks for all that isn't over. */
export const loadQueue = (query: TaskQuery) =>
  erpApi.post<ImageTask[]>(
    'imgServerMonitor/getUploadIngRecords',
    {
      ...bodyOf(query),
      importStatus: '1',
      type: query.tab,
    },
    { fields: { pushType: 'number' } },
  )

export const loadFinished = (query: TaskQuery & PageRequest) =>
  erpApi.post<Page<ImageTask>>(
    'imgServerMonitor/getUploadRecords',
    { ...bodyOf(query), importStatus: '3' },
    { fields: { pushType: 'number' } },
  )

export const pinTask = ({ id }: ImageTask) => erpApi.post('/imgServerMonitor/toTop', { id })
export const unpinTask = ({ id }: ImageTask) => erpApi.post('/imgServerMonitor/cancelTop', { id })
