import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { QuestionType } from '../questions/question'

export interface Paper {
  id: number
  paperName: string
  totalNum: number
  totalScore: number
  createTime: string
  status: 0 | 1
}

/** A question of a bank, and what it is worth here. */
export interface PaperQuestion {
  id: number
  stem: string
  type: QuestionType
  score: number
}

/** As a stored paper tells its questions. */
export type ShownQuestion = Omit<PaperQuestion, 'id'>

interface SentPaper {
  id: number | ''
  paperName: string
  totalNum: number
  totalScore: number
  paperQuestionList: { paperId?: number; questionId: number; score: number }[]
}

export const loadPapers = (query: { paperName: string } & PageRequest<'list'>) =>
  openPlatform.post<Page<Paper, 'list'>>('university/paper/list', query)
export const loadPaper = (id: number) =>
  openPlatform.get<Pick<Paper, 'id' | 'paperName'> & { questionDetailList: PaperQuestion[] | null }>(
    `university/paper/detail/${id}`,
  )
export const loadPaperQuestions = (id: number) =>
  openPlatform.get<{ questionList: ShownQuestion[] | null }>(`university/paper/questionList/${id}`)
export const savePaper = (paper: SentPaper) =>
  openPlatform.post(`university/paper/${paper.id === '' ? 'save' : 'update'}`, paper)
export const turnPaper = (id: number, status: 0 | 1) => openPlatform.post('university/paper/update', { id, status })
export const deletePaper = (id: number) => openPlatform.get(`university/paper/delete/${id}`)
