import { staffAtWork } from '../common/organisation/presence'
import type { Clerk } from '../common/organisation/records'
import type { Studio } from '../kernel/records'

export interface StaffNode {
  id: number
  name: string
  /** 1 a department, 2 a person. */
  type: number
  subList: StaffNode[] | null
}

const personNode = ({ id, name }: Readonly<Clerk>): StaffNode => ({ id, name, type: 2, subList: null })

/** A store's departments with those who are at work in them. A guest from another store stands beside them. */
export function staffTreeOf({ collection }: Studio, storeId: number, guest?: Readonly<Clerk>): StaffNode[] {
  const below = (parentId: number): StaffNode[] => [
    ...collection('departments')
      .where({ storeId, parentId })
      .map(({ id, departmentName }) => ({ id, name: departmentName, type: 1, subList: below(id) })),
    ...staffAtWork({ collection }, { storeId, departmentId: parentId }).map(personNode),
  ]
  return [...below(0), ...(guest && guest.storeId !== storeId ? [personNode(guest)] : [])]
}
