import { linesOf } from '../../kernel/readSheet'
import { questionTypes, type blankQuestion } from './records'

const letters = ['A', 'B', 'C', 'D', 'E'] as const

/** The columns of the template; those of courses have points too. */
export const sheetTitles = {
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

type SheetQuestion = typeof blankQuestion & { score: number }

/** The questions of a spreadsheet made after the template, or what is wrong with it. */
export async function readQuestions(file: File | string | null): Promise<SheetQuestion[] | string> {
  const lines = await linesOf(file, { titles: sheetTitles, needed: ['type', 'stem', 'answer'], days: [] })
  if (!lines) return '请使用模板填写题目'
  if (!lines.length) return '表格中没有题目'
  const questions: SheetQuestion[] = []
  for (const { rowNum, line } of lines) {
    const type = questionTypes.indexOf(line.type)
    const options = letters.filter((letter) => line[letter])
    const right: string[] = (type < 2 && line.answer.toUpperCase().match(/[A-E]/g)) || []
    const answer = type < 2 ? right.join('') : line.answer
    const isKnown = right.every((letter) => options.includes(letter as 'A'))
    const fault =
      (type < 0 && '题目类型不正确') ||
      (!line.stem && '缺少题目信息') ||
      (type < 2 && !options.length && '缺少选项') ||
      ((!answer || !isKnown || (type === 2 && !['正确', '错误'].includes(answer))) && '正确答案不正确')
    if (fault) return `第${rowNum}行：${fault}`
    const choices = type < 2 ? JSON.stringify(Object.fromEntries(options.map((letter) => [letter, line[letter]]))) : ''
    questions.push({ type, stem: line.stem, choices, answer, analysis: line.analysis, score: Number(line.score) || 0 })
  }
  return questions
}
