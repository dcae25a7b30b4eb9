import { erpApi } from '@/common/apis'
import type { FlowCategory } from '@/common/reports'
import { mapData, withLists } from '@/core/request'
import type { Subject } from '@/payments'
import type { EntryKind } from './entryKinds'

const path = '/sorvane/guest/payment'

export interface SubjectTrees {
  inFlowCategorys: FlowCategory[]
  outFlowCategorys: FlowCategory[]
}

const withRoots = (result: Parameters<typeof withLists<SubjectTrees>>[0]) =>
  withLists(result, 'inFlowCategorys', 'outFlowCategorys', 'innerCategorys')

/** The second level of one kind, with the third below it. */
const belowRoots =
  (kind: EntryKind) =>
  ({ inFlowCategorys, outFlowCategorys }: SubjectTrees) =>
    (kind === 'income' ? inFlowCategorys : outFlowCategorys).flatMap(({ innerCategorys }) => innerCategorys ?? [])

/** The subjects of the user's store. */
export const loadSubjectTrees = async () => withRoots(await erpApi.post<SubjectTrees>(`${path}/getCategorys`))

export const loadOwnSubjects = async (kind: EntryKind) => mapData(await loadSubjectTrees(), belowRoots(kind))

/** What a store files one kind of entry under. */
export async function loadSubjects(kind: EntryKind, storeId: number) {
  const result = withRoots(await erpApi.post<SubjectTrees>(`${path}/getNewCategorys`, { storeId }))
  return mapData(result, belowRoots(kind))
}

interface SubjectForm {
  id?: number
  categoryName: string
  parentId?: number
  /** 1 for what hangs on the root of the incomes, 2 for all else. */
  type: 1 | 2
}

export const addSubject = (subject: SubjectForm) => erpApi.post(`${path}/addCategory`, subject)
export const changeSubject = (subject: SubjectForm) => erpApi.post(`${path}/updateCategory`, subject)
export const removeSubject = (id: number) => erpApi.post(`${path}/deleteCategory`, { id })

/** The levels of a subject's path that it has. */
export const pathOf = ({ categoryId2, categoryId3 }: Subject) =>
  [categoryId2, categoryId3].filter((id): id is number => Boolean(id))
