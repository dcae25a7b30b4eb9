import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { post } from '@/core/request'
import type { Side } from '../sides'
import type { QuestionRecord, QuestionType } from './question'

export interface QuestionBank {
  bankId: number
  bankName: string
  questionNum: number
  createTime: string
  /** The bank's questions may be changed by the user. */
  isEdit?: boolean
}

export interface BankQuestion extends QuestionRecord {
  id: number
  bankId?: number
  type: QuestionType
  stem: string
  createTime?: string
}

export interface SentQuestion {
  id: number | ''
  bankId: number
  type: QuestionType
  stem: string
  choices: string
  answer: string
  analysis: string
}

export const loadBanks = (query: { bankName?: string; belongType?: Side } & PageRequest<'list'>) =>
  openPlatform.post<Page<QuestionBank, 'list'>>('university/question/bank/list', query)
/** The banks that the user's store may practise with. */
export const loadStoreBanks = (query: { bankName: string } & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<QuestionBank, 'list'>>('university/question/bank/findByStore', query)
export const saveBank = ({ bankId, bankName }: { bankId: number | ''; bankName: string }) =>
  openPlatform.send(
    bankId === ''
      ? post('university/question/bank/save', { bankName })
      : post('university/question/bank/update', { id: bankId, bankName }),
  )
export const deleteBank = (id: number) => openPlatform.get(`university/question/bank/delete/${id}`)

export interface QuestionQuery {
  bankId: number | ''
  type?: QuestionType | ''
  stem: string
}
export const loadQuestions = (query: QuestionQuery & PageRequest<'list'>) =>
  openPlatform.post<Page<BankQuestion, 'list'>>('university/question/list', query)
export const loadQuestion = (id: number) => openPlatform.get<BankQuestion>(`university/question/detail/${id}`)
export const saveQuestion = (question: SentQuestion) =>
  openPlatform.post(`university/question/${question.id === '' ? 'save' : 'update'}`, question)
export const deleteQuestion = (id: number) => openPlatform.get(`university/question/delete/${id}`)
export const deleteQuestions = (questionIdList: number[]) =>
  openPlatform.post('university/question/deleteBatch', { questionIdList })

export function importQuestions(bankId: number, file: File) {
  const form = new FormData()
  form.append('file', file, file.name)
  form.append('bankId', String(bankId))
  return openPlatform.post('university/question/importExcel', form)
}
