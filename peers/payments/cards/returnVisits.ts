import { cardMarks } from '../../../facts/codes'
import { colleague, pastMoment } from '../../customers/demoPeople'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { cardGone, findCard, ofPages, path } from './cardRow'
import { type HolderMark } from './records'

const byType = (marks: readonly HolderMark[]) => ({
  class: marks.filter(({ type }) => type === cardMarks.class),
  label: marks.filter(({ type }) => type === cardMarks.label),
})
const marksOf = ({ collection }: Studio, ids: unknown[]) =>
  byType(ids.flatMap((id) => collection('holderMarks').find(id) ?? []))

const visitsOf = ({ collection }: Studio, memberId: number) =>
  collection('returnVisits').where({ memberId }).toReversed()

function listVisits(call: Call) {
  const card = findCard(call, call.query.memberId)
  if (!card) return cardGone
  const rows = visitsOf(call, card.id).map((visit) => {
    const marks = marksOf(call, visit.markIds)
    const [customerClass, customerLabel] = [marks.class, marks.label].map((some) =>
      some.map(({ value }) => value).join(','),
    )
    return { ...visit, customerClass, customerLabel }
  })
  return ok(pageOf(rows, call.query))
}

/** A holder has what the last visit gave. */
function marksOfCard(call: Call) {
  const card = findCard(call, call.query.memberId)
  return card ? ok(marksOf(call, visitsOf(call, card.id)[0]?.markIds ?? [])) : cardGone
}

function addMark({ collection, store, body }: Call) {
  const mark = { storeId: store.id, type: Number(body.type), value: String(body.value ?? '').trim() }
  if (!mark.value || !Object.values<number>(cardMarks).includes(mark.type)) return refuse('名称不能为空')
  if (collection('holderMarks').where(mark).length) return refuse('该名称已存在')
  collection('holderMarks').insert(mark)
  return ok(null, '添加成功')
}

function addVisit(call: Call) {
  const { body, clerk } = call
  const card = findCard(call, body.memberId)
  if (!card) return cardGone
  const marks = marksOf(call, `${body.customerClassId},${body.customerLabelId}`.split(','))
  if (!marks.class.length || !marks.label.length) return refuse('请选择客户分类和标签')
  const returnVisit = String(body.returnVisit ?? '').trim()
  if (!returnVisit) return refuse('请填写回访信息')
  const markIds = [...marks.class, ...marks.label].map(({ id }) => id)
  call
    .collection('returnVisits')
    .insert({ memberId: card.id, clerkName: clerk.name, createTime: momentText(), markIds, returnVisit })
  return ok(null, '回访已保存')
}

export function seedReturnVisits(studio: Studio) {
  const texts = ['对服务很满意，想再约一次外景', '答应介绍同事来店里看样片', '想等店庆活动再用卡']
  const { collection } = studio
  for (const storeId of [1, 2]) {
    const add = (type: number, values: string[]) =>
      values.map((value) => collection('holderMarks').insert({ storeId, type, value }).id)
    const classes = add(cardMarks.class, ['重点客户', '普通客户', '沉睡客户'])
    const labels = add(cardMarks.label, ['喜欢外景', '愿意转介绍', '看重价格'])
    for (const [place, { id: memberId }] of collection('memberCards').where({ storeId }).slice(0, 3).entries()) {
      collection('returnVisits').insert({
        memberId,
        clerkName: colleague(studio, storeId, '前台').clerkName,
        createTime: pastMoment(-1, '15:30'),
        markIds: [classes[place]!, labels[place]!],
        returnVisit: texts[place]!,
      })
    }
  }
}

export const returnVisitEndpoints = [
  route('get', `${path}/queryAndRet`, ofPages, listVisits),
  route('get', 'sorvane/customer/findClassAndLabel', ofPages, marksOfCard),
  route('get', 'sorvane/customer/selectClassAndLabel', ofPages, ({ collection, store }) =>
    ok(byType(collection('holderMarks').where({ storeId: store.id }))),
  ),
  route('post', 'sorvane/customer/addClassAndLabel', ofPages, addMark),
  route('post', 'sorvane/customer/insertReturn', ofPages, addVisit),
]
