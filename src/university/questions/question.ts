import { codeTable, type CodeOf } from '@/core/blocks'
import { judgements } from '@facts/codes'
import * as codes from '@facts/university'

export const questionTypes = codeTable(codes.questionTypes, {
  single: '单选题',
  multiple: '多选题',
  judgement: '判断题',
  essay: '问答题',
})
export type QuestionType = CodeOf<typeof questionTypes>

/** The others are answered with a word or a text. */
export const hasLetters = (type: number) => questionTypes.is(type, 'single', 'multiple')
export const isEssay = ({ type }: { type: number }) => questionTypes.is(type, 'essay')

/** An option and the letter, or the word, that answers with it. */
interface Option {
  key: string
  text: string
}

/** A question as banks, courses and attempts send it. Each writes `choices` and `answer` in its own way. */
export interface QuestionRecord {
  type: number | string
  stem?: string | null
  choices?: string | null
  answer?: string | null
  analysis?: string | null
  /** Of a course's question, or on a paper. */
  score?: number | string | null
  /** In an attempt. */
  questionScore?: number | string | null
}

/** The one question that all screens draw, answer and mark. */
export interface Question<Source = unknown> {
  type: QuestionType
  stem: string
  /** Undefined when what came can't be read: the question then says so and takes no answer. */
  options: Option[] | undefined
  answer: string[]
  analysis: string
  score: number
  /** As it came, so that fields of the service's own travel back. */
  source: Source
}

function readOptions(type: number, choices: string | null | undefined): Option[] | undefined {
  if (questionTypes.is(type, 'judgement')) {
    const words = choices?.includes(',') ? choices.split(',') : judgements
    return words.map((word) => ({ key: word, text: word }))
  }
  if (!hasLetters(type)) return []
  try {
    return Object.entries(JSON.parse(choices ?? '') as Record<string, unknown>).map(([key, text]) => ({
      key,
      text: String(text ?? ''),
    }))
  } catch {
    return undefined
  }
}

/** What was answered, or would be right: letters, whatever stands between them; a word; a text. Nothing is no entry. */
export function readAnswer(type: number | string, answer: string | null | undefined): string[] {
  if (!answer) return []
  return hasLetters(Number(type)) ? (answer.toUpperCase().match(/[A-Z]/g) ?? []) : [answer]
}

/** As the services keep it: letters together in a bank, with "," between them in an attempt. */
export const writeAnswer = (answer: readonly string[], between: '' | ',') => answer.join(between)

export function readQuestion<Source extends QuestionRecord>(source: Source): Question<Source> {
  const type = Number(source.type) as QuestionType
  return {
    type,
    stem: source.stem ?? '',
    options: readOptions(type, source.choices),
    answer: readAnswer(type, source.answer),
    analysis: source.analysis ?? '',
    score: Number(source.questionScore ?? source.score ?? 0),
    source,
  }
}

/** Options as a bank keeps them. */
export const writeChoices = (options: readonly Option[]) =>
  JSON.stringify(Object.fromEntries(options.map(({ key, text }) => [key, text])))

export const letterAt = (place: number) => String.fromCharCode(65 + place)

/** Points have few decimals, which adding them up must not blur. */
const sumOf = (points: number[]) => Number(points.reduce((sum, one) => sum + one, 0).toFixed(6))

/** How many questions of each type there are, and what they are worth together. */
export function questionSums(questions: readonly { type?: number | string; score?: number | string | null }[]) {
  const count = (type: keyof typeof questionTypes.codes) =>
    questions.filter((one) => questionTypes.is(one.type, type)).length
  return {
    totalNum: questions.length,
    singleNum: count('single'),
    multipleNum: count('multiple'),
    pdNum: count('judgement'),
    wdNum: count('essay'),
    totalScore: sumOf(questions.map(({ score }) => Number(score ?? 0))),
  }
}
