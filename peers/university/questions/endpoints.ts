import { judgements } from '../../../facts/codes'
import { questionTypes } from '../../../facts/university'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { importReport } from '../../kernel/readSheet'
import { isChangeableBy, isVisibleTo, ownStoreId, sideOf } from '../sides'
import { blankQuestion, type QuestionBank } from './records'
import { readQuestions } from './sheet'

const page = '/bankManage'
/** Papers and exercises choose among them. */
const readers = [page, '/paperManage', '/exerciseManage']
const bankGone = refuse('该题库不存在或已删除')
const questionGone = refuse('该题目不存在或已删除')

const bankRow = (call: Call, bank: Readonly<QuestionBank>) => ({
  bankId: bank.id,
  bankName: bank.bankName,
  questionNum: call.collection('questions').where({ bankId: bank.id }).length,
  createTime: bank.createTime,
  isEdit: isChangeableBy(call, bank),
})

const visibleBanks = (call: Call) =>
  call
    .collection('questionBanks')
    .all()
    .filter((bank) => isVisibleTo(call, bank))
    .toReversed()

function changeableBank(call: Call, id: unknown) {
  const bank = call.collection('questionBanks').find(id)
  return bank && isChangeableBy(call, bank) ? bank : undefined
}
function changeableQuestion(call: Call, id: unknown) {
  const question = call.collection('questions').find(id)
  return question && changeableBank(call, question.bankId) && question
}

function optionsIn(choices: string): Record<string, unknown> {
  try {
    return Object(JSON.parse(choices)) as Record<string, unknown>
  } catch {
    return {}
  }
}

/** Why nobody could answer a question, or be right. */
function faultOf({ type: sentType, stem, choices, answer }: typeof blankQuestion) {
  const type = Number(sentType)
  if (!stem || !answer) return '请填写题目和答案'
  if (type === questionTypes.essay) return undefined
  if (type === questionTypes.judgement) return judgements.includes(answer) ? undefined : '请选择正确答案'
  const options = optionsIn(choices)
  if (!Object.keys(options).length || !Object.values(options).every(Boolean)) return '选项内容不能为空'
  const isSound = answer.split('').every((letter) => letter in options)
  return isSound && (type === questionTypes.multiple || answer.length === 1) ? undefined : '请选择正确答案'
}

export const questionEndpoints = [
  route('post', 'university/question/bank/list', readers, (call) => {
    const banks = filterRows(visibleBanks(call), call.body, {
      bankName: true,
      belongType: (bank, side: string) => sideOf(bank) === side,
    })
    return ok(
      pageOf(
        banks.map((bank) => bankRow(call, bank)),
        call.body,
        'list',
      ),
    )
  }),
  route('post', 'university/question/bank/findByStore', readers, (call) => {
    const banks = filterRows(visibleBanks(call), call.body, { bankName: true })
    return ok(
      pageOf(
        banks.map((bank) => bankRow(call, bank)),
        call.body,
        'list',
      ),
    )
  }),
  route('post', 'university/question/bank/save', page, (call) => {
    const { bankName } = saveForm(call.body, { bankName: '' })
    if (!bankName) return refuse('题库名称不能为空')
    call.collection('questionBanks').insert({ bankName, storeId: ownStoreId(call), createTime: momentText() })
    return ok(null, '添加成功')
  }),
  route('post', 'university/question/bank/update', page, (call) => {
    const bank = changeableBank(call, call.body.id)
    if (!bank) return bankGone
    const { bankName } = saveForm(call.body, { bankName: '' })
    if (!bankName) return refuse('题库名称不能为空')
    call.collection('questionBanks').patch(bank.id, { bankName })
    return ok(null, '修改成功')
  }),
  route('get', 'university/question/bank/delete/:id', page, (call) => {
    const bank = changeableBank(call, call.params.id)
    if (!bank) return bankGone
    const isUsed = call
      .collection('exercises')
      .all()
      .some(({ bankIds }) => bankIds.includes(bank.id))
    if (isUsed) return refuse('该题库正在练习中使用，不能删除')
    call.collection('questions').removeWhere({ bankId: bank.id })
    call.collection('questionBanks').remove(bank.id)
    return ok(null, '删除成功')
  }),

  route('post', 'university/question/list', readers, (call) => {
    const { collection, body } = call
    const bankIds = new Set(visibleBanks(call).map(({ id }) => id))
    const all = body.bankId
      ? collection('questions').where({ bankId: Number(body.bankId) })
      : collection('questions').all()
    const questions = all.filter(({ bankId }) => bankIds.has(bankId)).toReversed()
    return ok(pageOf(filterRows(questions, body, { stem: true, type: true }), body, 'list'))
  }),
  route('get', 'university/question/detail/:id', page, (call) => {
    const question = call.collection('questions').find(call.params.id)
    const bank = question && call.collection('questionBanks').find(question.bankId)
    return bank && isVisibleTo(call, bank) ? ok(question) : questionGone
  }),
  route('post', 'university/question/save', page, (call) => {
    const bank = changeableBank(call, call.body.bankId)
    if (!bank) return bankGone
    const form = saveForm(call.body, blankQuestion)
    const fault = faultOf(form)
    if (fault) return refuse(fault)
    const place = { bankId: bank.id, courseId: 0, score: 0, createTime: momentText() }
    call.collection('questions').insert({ ...form, type: Number(form.type), ...place })
    return ok(null, '添加成功')
  }),
  route('post', 'university/question/update', page, (call) => {
    const question = changeableQuestion(call, call.body.id)
    if (!question) return questionGone
    const form = saveForm(call.body, blankQuestion)
    const fault = faultOf(form)
    if (fault) return refuse(fault)
    call.collection('questions').patch(question.id, { ...form, type: Number(form.type) })
    return ok(null, '修改成功')
  }),
  route('get', 'university/question/delete/:id', page, (call) => {
    const question = changeableQuestion(call, call.params.id)
    if (!question) return questionGone
    call.collection('questions').remove(question.id)
    return ok(null, '删除成功')
  }),
  route<{ questionIdList?: unknown[] }>('post', 'university/question/deleteBatch', page, (call) => {
    const ids = (call.body.questionIdList ?? []).filter((id) => changeableQuestion(call, id))
    call.collection('questions').remove(...ids)
    return ok(null, '删除成功')
  }),
  route('post', 'university/question/importExcel', page, async (call) => {
    const bank = changeableBank(call, call.form.get('bankId'))
    if (!bank) return bankGone
    const sheet = await readQuestions(call.form.get('file'))
    if (typeof sheet === 'string') return refuse(sheet)
    const { questions, badLines } = sheet
    const report = importReport(`成功导入${questions.length}道题`, badLines)
    if (!questions.length) return refuse(report)
    const place = { bankId: bank.id, courseId: 0, createTime: momentText() }
    for (const question of questions) call.collection('questions').insert({ ...question, ...place, score: 0 })
    return ok(null, report)
  }),
]
