import type { Page, PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'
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

interface SentPaper {
  id: number | ''
  paperName: string
  totalNum: number
  totalScore: number
  paperQuestionList: { paperId?: number; questionId: number; score: number }[]
}

const call = <T = unknown>(request: Parameters<typeof callApi>[1]) => callApi<T>(openPlatform, request)

export const loadPapers = (query: { paperName: string } & PageRequest<'list'>) =>
  call<Page<Paper, 'list'>>(post('university/paper/list', query))
export const loadPaper = (id: number) =>
  call<Pick<Paper, 'id' | 'paperName'> & { questionDetailList: PaperQuestion[] | null }>(
    get(`university/paper/detail/${id}`),
  )
export const loadPaperQuestions = (id: number) =>
  call<{ questionList: PaperQuestion[] | null }>(get(`university/paper/questionList/${id}`))
export const savePaper = (paper: SentPaper) =>
  call(post(`university/paper/${paper.id === '' ? 'save' : 'update'}`, paper))
export const turnPaper = (id: number, status: 0 | 1) => call(post('university/paper/update', { id, status }))
export const deletePaper = (id: number) => call(get(`university/paper/delete/${id}`))
