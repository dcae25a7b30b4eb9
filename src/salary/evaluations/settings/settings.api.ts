import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { mapData } from '@/core/request'

/** What customers may pick at a stage. */
export interface Tag {
  id: number
  storeId: number
  stage: number
  type: number
  tagName: string
  status: number
}

export const isOffered = ({ status }: Tag) => status === 1

/** How a post is scored at a stage. */
export interface StaffPost {
  id: number
  storeId: number
  stage: number
  clerkType: number | string | null
  tagName1: string | null
  tagName2: string | null
  tagName3: string | null
  status: number
}

export interface Stage {
  stage: number
  stageName: string | null
  /** 0: customers aren't asked. */
  status: number
  storeId: number
  /** The stage's tags by their type. */
  list1: Tag[] | null
  list2: Tag[] | null
  list3: Tag[] | null
  clerkList?: StaffPost[] | null
}

export const tagsOf = ({ list1, list2, list3 }: Stage) => [list1, list2, list3].flatMap((tags) => tags ?? [])

const call = <T = unknown>(path: string, body: object) => erpApi.post<T>(`/evaluate/${path}`, body)

/** Whatever isn't 0 is on. */
const withSwitch = <Row extends { status: number }>(rows: Row[] | null) =>
  (rows ?? []).map((row) => ({ ...row, status: row.status === 0 ? 0 : 1 }))

export const loadStages = async () =>
  mapData(await call<Stage[]>('stageList', { storeId: signedInUser().storeId }), withSwitch)
export const turnStage = (stage: Stage, status: number) => call('addStage', { ...stage, status })

export const addTag = (tag: Pick<Tag, 'stage' | 'storeId' | 'tagName' | 'type'>) => call('addTag', tag)
export const turnTag = (tag: Tag, status: number) => call('updateTag', { ...tag, status })
export const deleteTag = ({ id }: Tag) => call('delTag', { id })

export const loadPosts = async (stage: number) =>
  mapData(await call<StaffPost[]>('tagClerkList', { storeId: signedInUser().storeId, stage }), withSwitch)
export const savePost = (form: StaffPost) =>
  call('addTagClerk', { ...form, id: form.id || undefined, storeId: signedInUser().storeId })
export const turnPost = (row: StaffPost, status: number) => call('updateTagClerk', { ...row, status })

/** A post as it is now, if it is still there. */
export const loadPost = async (row: StaffPost) =>
  mapData(await loadPosts(row.stage), (rows) => rows.find(({ id }) => id === row.id))

export const blankPost = (stage: number): StaffPost => ({
  id: 0,
  storeId: signedInUser().storeId,
  stage,
  clerkType: '',
  tagName1: '',
  tagName2: '',
  tagName3: '',
  status: 0,
})
