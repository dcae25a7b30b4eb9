import { evaluationTypes } from '../../../facts/salary'
import type { ClerkEvaluation, RatedClerk } from '../../../src/salary/evaluations/satisfaction/satisfaction.api'
import { worksIn } from '../../common/organisation/departments'
import { staffAtWork } from '../../common/organisation/presence'
import {
  evaluationsOf,
  receptionIndicators,
  starsOf,
  type Evaluation,
  type PostScore,
} from '../../common/salary/evaluations'
import { keepSheet } from '../../common/sheets'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, saveForm } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { blankRule, ruleOf } from './records'
import { evaluationRights } from './rights'

const right = evaluationRights.satisfaction

/** Stars, and what the store's rule adds for long texts, pictures and a good opinion. */
function scoreOf(studio: Studio, { storeId, type, content, imgUrls }: Readonly<Evaluation>, scores: PostScore[]) {
  const rule = ruleOf(studio, storeId)
  const forOpinion: Record<number, number> = {
    [evaluationTypes.good]: rule.qualityScoreOne,
    [evaluationTypes.medium]: rule.qualityScoreTwo,
    [evaluationTypes.bad]: rule.qualityScoreThree,
  }
  const pictures = imgUrls.split(',').filter(Boolean).length
  return (
    sumOf(scores, starsOf) +
    (rule.qualityStatus ? (forOpinion[type] ?? 0) : 0) +
    (rule.gradeStatus && content.length >= rule.gradeWordNum ? rule.gradeWordScore : 0) +
    (rule.gradeStatus && pictures >= rule.gradeImgNum ? rule.gradeImgScore : 0)
  )
}

/** What customers said of somebody in the period, at the stage and of the packages that are asked for. */
function found(call: Call, clerkId: number) {
  const { startTime, endTime } = call.body
  const evaluations = filterRows(evaluationsOf(call, clerkId), call.body, { stage: true, seryIds: 'seryId' })
  return evaluations
    .filter(({ createTime, storeId }) => storeId === call.store.id && isWithin(createTime, startTime, endTime))
    .map((evaluation) => {
      const own = evaluation.scores.filter((score) => score.clerkId === clerkId)
      const scoreList = own.flatMap(({ tagClerkId, score1, score2, score3 }) =>
        [score1, score2, score3].map((score, place) => [`${tagClerkId}_${place + 1}`, score]),
      )
      const { id, customerName, orderNum, seryName, stage, type, content, createTime } = evaluation
      return {
        id,
        customerName,
        orderNum,
        seryName,
        stage,
        type,
        content,
        createTime,
        scoreList: Object.fromEntries(scoreList) as Record<string, number>,
        tagClerks: own.map(({ tagClerkId }) => call.collection('tagClerks').find(tagClerkId) ?? receptionIndicators),
        sumScore: scoreOf(call, evaluation, own),
      }
    })
}

/** Codes 1 and 2 sort by the first of these fields, up and down, 3 and 4 by the second, and so on. */
function sorted<Row extends object>(rows: Row[], code: unknown, ...fields: (keyof Row)[]) {
  const place = Number(code) - 1
  const field = fields[Math.floor(place / 2)]
  if (!field) return rows
  const direction = place % 2 ? -1 : 1
  return rows.toSorted((one, other) => direction * (Number(one[field]) - Number(other[field])))
}

function ratedClerks(call: Call): RatedClerk[] {
  const { collection, store, body } = call
  const staff = filterRows(staffAtWork({ collection }, { storeId: store.id }), body, {
    clerkIds: 'id',
    depid: (clerk, id: unknown) => worksIn(call, clerk, id),
    queryText: ({ name }, text: string) => mentions(text, name),
  })
  const rows = staff.map(({ id, name, departmentId }) => {
    const evaluations = found(call, id)
    const count = evaluations.length
    const sumnum = sumOf(evaluations, ({ sumScore }) => sumScore)
    return {
      clerkid: id,
      clerkName: name,
      departmentName: collection('departments').find(departmentId)?.departmentName ?? '',
      count,
      sumnum,
      avgnum: count && Math.round((sumnum / count) * 100) / 100,
    }
  })
  return sorted(rows, body.orderNum, 'avgnum', 'count', 'sumnum')
}

/** The evaluations of the person who is asked for, with the indicators of all of them for columns. */
function askedClerk(call: Call) {
  const clerk = call.collection('clerks').find(call.body.clerkId)
  if (clerk?.storeId !== call.store.id) return undefined
  const text = call.body.queryText ?? ''
  const isMeant = mentions(text, clerk.name)
  const rows = found(call, clerk.id).filter(
    ({ customerName, orderNum, content }) => isMeant || mentions(text, customerName, orderNum, content),
  )
  const tagClerks = [...new Map(rows.flatMap((row) => row.tagClerks).map((tags) => [tags.id, tags])).values()]
  return {
    clerk,
    tagClerks,
    rows: sorted(rows, call.body.orderNum, 'sumScore').map((row) => ({ ...row, tagClerks })),
  }
}

const column = (field: string, label: string) => ({ field, label })
const nobody = refuse('该员工不存在或已删除')

export const satisfactionEndpoints = [
  route('post', 'evaluate/itemList', right, (call) => ok(pageOf(ratedClerks(call), call.body))),
  route('post', 'evaluate/exportItemList', right, async (call) => {
    const columns = [
      column('clerkName', '员工'),
      column('departmentName', '部门'),
      column('count', '评价数'),
      column('sumnum', '总分'),
      column('avgnum', '平均分'),
    ]
    return ok(await keepSheet(call, '员工满意度', columns, ratedClerks(call)), '导出成功')
  }),
  route('post', 'evaluate/findBaClerkId', right, (call) => {
    const asked = askedClerk(call)
    return asked ? ok(pageOf(asked.rows satisfies ClerkEvaluation[], call.body)) : nobody
  }),
  route('post', 'evaluate/exportfindBaClerkId', right, async (call) => {
    const asked = askedClerk(call)
    if (!asked) return nobody
    const scores = asked.tagClerks.flatMap(({ id, tagName1, tagName2, tagName3 }) =>
      [tagName1, tagName2, tagName3].map((name, place) => column(`${id}_${place + 1}`, name)),
    )
    const columns = [
      column('createTime', '评价时间'),
      column('customerName', '顾客'),
      column('orderNum', '订单号'),
      column('seryName', '套系'),
      ...scores,
      column('sumScore', '总分'),
      column('content', '评价内容'),
    ]
    const rows = asked.rows.map((row) => ({ ...row, ...row.scoreList }))
    return ok(await keepSheet(call, `${asked.clerk.name}的评价`, columns, rows), '导出成功')
  }),
  route('get', 'evaluate/findItemRule/:storeId', right, (call) => ok(ruleOf(call, call.store.id))),
  route('post', 'evaluate/updateItemRule', right, ({ collection, store, body }) => {
    const rule = saveForm(body, blankRule)
    if (Object.values(rule).some((number) => !(Number(number) >= 0))) return refuse('请输入正确的分值')
    const numbers = Object.fromEntries(Object.entries(rule).map(([field, value]) => [field, Number(value)]))
    collection('evaluationRules').upsert({ storeId: store.id }, numbers as typeof blankRule)
    return ok(null, '保存成功')
  }),
]
