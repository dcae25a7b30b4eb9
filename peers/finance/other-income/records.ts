import type { Studio } from '../../kernel/records'
import { subjectRoots } from '../categories'

/** What money is filed under. The third level is empty where the second has nothing below it. */
interface SubjectPath {
  categoryId: number
  categoryName: string
  categoryId2: number
  categoryName2: string
  categoryId3: number
  categoryName3: string
}

/** Money that a store is owed beside its orders. What was paid and given back follows from the flows that name it. */
export interface OtherOrder extends SubjectPath {
  id: number
  serialNumber: string
  storeId: number
  /** The store that it belongs to, an entry of the customer service's dictionary. */
  subStoreId: number
  subStoreName: string
  receivables: number
  mobile: string
  /** 0 for a payer who is no customer. */
  customerId: number
  customerName: string
  userType: number
  clerkId: number
  clerkName: string
  remark: string
  imgUrl: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    otherOrders: OtherOrder
  }
}

export interface SentSubject {
  categoryId2?: unknown
  categoryId3?: unknown
}

const samePath = (sent: SentSubject, path: SubjectPath) =>
  Number(sent.categoryId2) === path.categoryId2 && Number(sent.categoryId3 || 0) === path.categoryId3

/** The subject that a form names, with its names. What has it already keeps one that was deleted since. */
export function subjectPath(
  { collection }: Studio,
  sent: SentSubject,
  kind: keyof typeof subjectRoots,
  storeId: number,
  former?: Readonly<SubjectPath>,
): SubjectPath | undefined {
  if (former && samePath(sent, former)) {
    const { categoryId, categoryName, categoryId2, categoryName2, categoryId3, categoryName3 } = former
    return { categoryId, categoryName, categoryId2, categoryName2, categoryId3, categoryName3 }
  }
  const childOf = (parentId: number, id: unknown) => {
    const subject = collection('flowCategories').find(id)
    return subject?.parentId === parentId && [0, storeId].includes(subject.storeId) ? subject : undefined
  }
  const root = collection('flowCategories').find(subjectRoots[kind])!
  const second = childOf(root.id, sent.categoryId2)
  const third = second && sent.categoryId3 ? childOf(second.id, sent.categoryId3) : undefined
  if (!second || (sent.categoryId3 && !third)) return undefined
  return {
    categoryId: root.id,
    categoryName: root.categoryName,
    categoryId2: second.id,
    categoryName2: second.categoryName,
    categoryId3: third?.id ?? 0,
    categoryName3: third?.categoryName ?? '',
  }
}
