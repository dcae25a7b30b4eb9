import {
  hasLetters,
  letterAt,
  questionTypes,
  readQuestion,
  writeAnswer,
  writeChoices,
  type QuestionType,
} from './question'
import type { BankQuestion, SentQuestion } from './questionBanks.api'

interface FormOption {
  text: string
  isRight: boolean
}

/** A question while it is written. Its options have no letters: those are their places. */
export interface QuestionForm {
  type: QuestionType
  stem: string
  options: FormOption[]
  /** Of a judgement the word, of an essay what would be right. */
  answer: string
  analysis: string
}

export const mostOptions = 5
const blankOptions = (): FormOption[] => Array.from({ length: 4 }, () => ({ text: '', isRight: false }))

export const blankQuestion = (): QuestionForm => ({
  type: questionTypes.codes.single,
  stem: '',
  options: blankOptions(),
  answer: '',
  analysis: '',
})

/** Another type begins anew; only the question itself stays. */
export const ofType = (type: QuestionType, { stem }: QuestionForm): QuestionForm => ({ ...blankQuestion(), type, stem })

export function questionForm(record: BankQuestion): QuestionForm {
  const { type, stem, options = [], answer, analysis } = readQuestion(record)
  return {
    type,
    stem,
    options: hasLetters(type)
      ? options.map(({ key, text }) => ({ text, isRight: answer.includes(key) }))
      : blankOptions(),
    answer: hasLetters(type) ? '' : (answer[0] ?? ''),
    analysis,
  }
}

/** Of a single choice, one option is right at most. */
export function markRight(form: QuestionForm, place: number, isRight: boolean) {
  const isSingle = questionTypes.is(form.type, 'single')
  const others = isSingle ? form.options.map((option) => ({ ...option, isRight: false })) : form.options
  form.options = others.map((option, at) => (at === place ? { ...option, isRight } : option))
}

/** The form offers more than many questions need: what stays blank at its end is none. */
const writtenOptions = ({ options }: QuestionForm) =>
  options.slice(0, Math.max(2, options.findLastIndex(({ text, isRight }) => text || isRight) + 1))

/** Why the question can't be saved. */
export function questionFault(form: QuestionForm): string | undefined {
  if (!form.stem) return '题目信息不能为空'
  if (!hasLetters(form.type)) return form.answer ? undefined : '题目答案不能为空'
  const empty = writtenOptions(form).findIndex(({ text }) => !text)
  if (empty >= 0) return `选项${letterAt(empty)}内容不能为空`
  return form.options.some(({ isRight }) => isRight) ? undefined : '请选择正确答案'
}

export function sentQuestion(form: QuestionForm, id: number | '', bankId: number): SentQuestion {
  const { type, stem, analysis } = form
  const letters = form.options.flatMap(({ isRight }, place) => (isRight ? letterAt(place) : []))
  return {
    id,
    bankId,
    type,
    stem,
    choices: hasLetters(form.type)
      ? writeChoices(writtenOptions(form).map(({ text }, place) => ({ key: letterAt(place), text })))
      : '',
    answer: hasLetters(form.type) ? writeAnswer(letters, '') : form.answer,
    analysis,
  }
}
