import { questionTypes } from '../../../facts/university'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { isChangeableBy, ownStoreId } from '../sides'
import { isOffered } from './offered'

/** Questions of the banks, each with what it is worth here. */
export interface Paper {
  id: number
  storeId: number
  paperName: string
  questions: { questionId: number; score: number }[]
  status: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    papers: Paper
  }
}

const page = '/paperManage'
const gone = refuse('该试卷不存在或已删除')

function changeable(call: Call, id: unknown) {
  const paper = call.collection('papers').find(id)
  return paper && isChangeableBy(call, paper) ? paper : undefined
}

/** Questions that were deleted since are on it no longer. */
const questionsOf = ({ collection }: Studio, { questions }: Readonly<Paper>) =>
  questions.flatMap(({ questionId, score }) => {
    const question = collection('questions').find(questionId)
    return question ? { id: question.id, stem: question.stem, type: question.type, score } : []
  })

function facts(studio: Studio, paper: Readonly<Paper>) {
  const questions = questionsOf(studio, paper)
  const count = (type: keyof typeof questionTypes) =>
    questions.filter((question) => question.type === questionTypes[type]).length
  return {
    questions,
    totalNum: questions.length,
    totalScore: Number(questions.reduce((sum, { score }) => sum + score, 0).toFixed(6)),
    questionCount: {
      totalNum: questions.length,
      singleNum: count('single'),
      multipleNum: count('multiple'),
      pdNum: count('judgement'),
      wdNum: count('essay'),
    },
  }
}

type Sent = { paperName?: string; status?: number; paperQuestionList?: { questionId: number; score: number }[] }

/** A paper's questions come from banks that the user sees, or stood on it before. */
function readPaper(call: Call, existing?: Readonly<Paper>): Pick<Paper, 'paperName' | 'questions'> | undefined {
  const { paperName = '', paperQuestionList = [] } = call.body as Sent
  const known = new Set(existing?.questions.map(({ questionId }) => questionId))
  const questions = paperQuestionList.flatMap(({ questionId, score }) => {
    const bankId = call.collection('questions').find(questionId)?.bankId
    return known.has(questionId) || isOffered(call, bankId) ? { questionId, score: Number(score) || 0 } : []
  })
  return paperName && questions.length ? { paperName, questions } : undefined
}
const incomplete = refuse('请填写试卷名称并选择题目')

export const paperEndpoints = [
  route('post', 'university/paper/list', page, (call) => {
    const papers = call
      .collection('papers')
      .all()
      .filter((paper) => isChangeableBy(call, paper))
      .toReversed()
    const rows = filterRows(papers, call.body, { paperName: true }).map((paper) => {
      const { id, paperName, status, createTime } = paper
      const { totalNum, totalScore } = facts(call, paper)
      return { id, paperName, status, createTime, totalNum, totalScore }
    })
    return ok(pageOf(rows, call.body, 'list'))
  }),
  route('get', 'university/paper/detail/:id', page, (call) => {
    const paper = changeable(call, call.params.id)
    if (!paper) return gone
    const { questions: questionDetailList, ...counts } = facts(call, paper)
    return ok({ id: paper.id, paperName: paper.paperName, questionDetailList, ...counts })
  }),
  route('get', 'university/paper/questionList/:id', page, (call) => {
    const paper = changeable(call, call.params.id)
    if (!paper) return gone
    const { questions: questionList, questionCount } = facts(call, paper)
    return ok({ questionList, questionCount })
  }),
  route('post', 'university/paper/save', page, (call) => {
    const form = readPaper(call)
    if (!form) return incomplete
    call.collection('papers').insert({ ...form, storeId: ownStoreId(call), status: 1, createTime: momentText() })
    return ok(null, '添加成功')
  }),
  // without questions, only the state is changed
  route('post', 'university/paper/update', page, (call) => {
    const paper = changeable(call, call.body.id)
    if (!paper) return gone
    const { paperQuestionList, status } = call.body as Sent
    const changed = paperQuestionList ? readPaper(call, paper) : { status: flagOf(status) }
    if (!changed) return incomplete
    call.collection('papers').patch(paper.id, changed)
    return ok(null, '修改成功')
  }),
  route('get', 'university/paper/delete/:id', page, (call) => {
    const paper = changeable(call, call.params.id)
    if (!paper) return gone
    call.collection('papers').remove(paper.id)
    return ok(null, '删除成功')
  }),
]

export function seedPapers({ collection }: Studio) {
  for (const { id, storeId, bankName } of collection('questionBanks').all()) {
    const questions = collection('questions').where({ bankId: id })
    collection('papers').insert({
      storeId,
      paperName: `${bankName}测验`,
      questions: questions.map(({ id: questionId, type }) => ({
        questionId,
        score: type === questionTypes.essay ? 20 : 10,
      })),
      status: 1,
      createTime: minutesAgo(40 * 1440),
    })
  }
}
