import { judgements } from '../../../facts/codes'
import { questionTypes } from '../../../facts/university'
import { linesOf, numberIn, type BadLine } from '../../kernel/readSheet'
import { hasLetters, questionTypeNames, type blankQuestion } from './records'

const letters = ['A', 'B', 'C', 'D', 'E'] as const

/** The columns of the template; those of courses have points too. */
const sheetTitles = {
  type: '题目类型',
  stem: '题目信息',
  A: '选项A',
  B: '选项B',
  C: '选项C',
  D: '选项D',
  E: '选项E',
  answer: '正确答案',
  analysis: '答案解析',
  score: '分数',
} as const
type Line = Record<keyof typeof sheetTitles, string>

type SheetQuestion = typeof blankQuestion & { score: number }

/** The right letters in their order, whatever was typed between them: "a、C". */
function lettersIn(answer: string) {
  const typed = answer.normalize('NFKC').toUpperCase()
  if (/[^A-E\s,、;/]/.test(typed)) return []
  return letters.filter((letter) => typed.includes(letter))
}

/** The question of a line, or why it isn't one. */
function questionIn(line: Line): SheetQuestion | string {
  const { stem, analysis } = line
  const type = questionTypeNames.indexOf(line.type)
  if (type < 0) return `题目类型应为${questionTypeNames.join('、')}之一`
  if (!stem) return '缺少题目信息'
  const score = line.score ? numberIn(line.score) : 0
  if (score === undefined || score < 0) return '分数应为数字'
  if (!line.answer) return '缺少正确答案'
  if (type === questionTypes.judgement && !judgements.includes(line.answer)) return '判断题的正确答案应为“正确”或“错误”'
  if (!hasLetters(type)) return { type, stem, choices: '', answer: line.answer, analysis, score }

  const options = letters.slice(0, letters.findLastIndex((letter) => line[letter]) + 1)
  const right = lettersIn(line.answer)
  const empty = options.find((letter) => !line[letter])
  if (!options.length) return '缺少选项'
  if (empty) return `选项${empty}内容不能为空`
  if (!right.length || !right.every((letter) => options.includes(letter))) return '正确答案应为已有选项的字母'
  if (type === questionTypes.single && right.length > 1) return '单选题只能有一个正确答案'
  const choices = JSON.stringify(Object.fromEntries(options.map((letter) => [letter, line[letter]])))
  return { type, stem, choices, answer: right.join(''), analysis, score }
}

/** The questions of a spreadsheet made after the template and the rows that are none, or what is wrong with the file. */
export async function readQuestions(file: File | string | null) {
  const lines = await linesOf(file, { titles: sheetTitles, needed: ['type', 'stem', 'answer'] })
  if (!lines) return '请使用模板填写题目'
  if (!lines.length) return '表格中没有题目'
  const questions: SheetQuestion[] = []
  const badLines: BadLine[] = []
  for (const { rowNum, line } of lines) {
    const question = questionIn(line)
    if (typeof question === 'string') badLines.push({ rowNum, reason: question })
    else questions.push(question)
  }
  return { questions, badLines }
}
