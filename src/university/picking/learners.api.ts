import { openPlatform } from '@/common/apis'
import { mapData } from '@/core/request'

/** Somebody who is to learn something. */
export interface Learner {
  userId: number
  userName: string
  /** The roles' names, joined by "/". */
  roles: string
  account: string
  storeName: string
}
export interface SentLearner extends Omit<Learner, 'roles'> {
  roleNameList: string[] | null
}

export const learnerOf = ({ roleNameList, ...person }: SentLearner): Learner => ({
  ...person,
  roles: (roleNameList ?? []).join('/'),
})

export interface LearnerQuery {
  userName: string
  account: string
  storeId: number | ''
}
export const blankLearnerQuery = (): LearnerQuery => ({ userName: '', account: '', storeId: '' })
const inOnePage = { pageNum: 1, pageSize: 2000 }

export const loadLearners = async (query: LearnerQuery) =>
  mapData(
    await openPlatform.anyCode.post<{ list: SentLearner[] | null; total: number }>('university/exam/store/userList', {
      ...query,
      ...inOnePage,
    }),
    ({ list, total }) => ({ list: (list ?? []).map(learnerOf), total }),
  )
export const loadLearnerStores = () =>
  openPlatform.anyCode.post<{ storeId: number; storeName: string }[]>('university/exam/store/list', inOnePage)
