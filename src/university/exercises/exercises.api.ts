import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { learnerOf, type Learner, type LearnerQuery, type SentLearner } from '../picking'
import type { QuestionBank } from '../questions/questionBanks.api'

export interface Exercise {
  id: number
  exerciseName: string
  num: number
  createTime: string
  status: 0 | 1
}
export type ExerciseBank = Omit<QuestionBank, 'isEdit'>

export interface ExerciseForm {
  exerciseName: string
  banks: ExerciseBank[]
  people: Learner[]
}

export interface Progress {
  userName: string
  account: string
  storeName: string
  yzNum: number
  zqNum: number
}

export const loadExercises = (query: { exerciseName: string } & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<Exercise, 'list'>>('university/exercise/list', query)

interface Detail {
  exerciseName: string
  exerciseBankDetailList: ExerciseBank[] | null
  exerciseUserDetailList: SentLearner[] | null
}
export const loadExercise = async (id: number) =>
  mapData(
    await openPlatform.anyCode.get<Detail>(`university/exercise/detail/${id}`),
    ({ exerciseName, exerciseBankDetailList, exerciseUserDetailList }): ExerciseForm => ({
      exerciseName,
      banks: exerciseBankDetailList ?? [],
      people: (exerciseUserDetailList ?? []).map(learnerOf),
    }),
  )
export const saveExercise = ({ exerciseName, banks, people }: ExerciseForm, id: number | '') =>
  openPlatform.post(`university/exercise/${id === '' ? 'save' : 'update'}`, {
    id,
    exerciseName,
    num: banks.reduce((sum, { questionNum }) => sum + questionNum, 0),
    exerciseBankList: banks.map(({ bankId }) => ({ bankId })),
    exerciseUserList: people.map(({ userId }) => ({ userId })),
  })
export const deleteExercise = (id: number) => openPlatform.get(`university/exercise/delete/${id}`)
export const turnExercise = (id: number, status: 0 | 1) =>
  openPlatform.post('university/exercise/updateStatus', { id, status })

export const loadProgress = (exerciseId: number, query: LearnerQuery) =>
  openPlatform.anyCode.post<Progress[]>('university/exercise/userList', { exerciseId, ...query })
