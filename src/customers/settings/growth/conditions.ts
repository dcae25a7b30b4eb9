import type { DayCount, RuleForm } from './growth.api'

const kinds = { 儿童: 0, 婚纱: 1, 孕妇: 2, 写真: 3, 服务: 4, 爱婴: 5 }
type Kind = keyof typeof kinds

const ways: { from: Kind; to: Kind[]; counts: DayCount[] }[] = [
  { from: '婚纱', to: ['孕妇', '爱婴', '儿童', '服务'], counts: ['orderDays', 'marryDays'] },
  { from: '孕妇', to: ['爱婴', '儿童'], counts: ['expectedDays'] },
  { from: '爱婴', to: ['儿童'], counts: ['birthDays'] },
  { from: '写真', to: ['婚纱', '服务'], counts: ['orderDays'] },
  { from: '服务', to: ['婚纱', '孕妇', '爱婴', '儿童'], counts: ['orderDays'] },
]

/** What stands before a count in the form and in the list, in the order of the list. */
const wordings: Record<DayCount, { form: string; list: string }> = {
  marryDays: { form: '距婚期', list: '距离婚期' },
  orderDays: { form: '订单后', list: '距离订单' },
  expectedDays: { form: '距预产期', list: '距离预产期' },
  birthDays: { form: '距出生日期', list: '距离出生日期' },
}

/** The day counts that a rule between two kinds can carry. */
export function conditionsOf({ originalTypeCode, targetTypeCode }: RuleForm) {
  const way = ways.find(({ from }) => kinds[from] === originalTypeCode)
  const target = way?.to.find((kind) => kinds[kind] === targetTypeCode)
  return way && target
    ? way.counts.map((count) => ({ count, before: wordings[count].form, after: `天转为${target}` }))
    : []
}

export const conditionTexts = (rule: RuleForm) =>
  Object.entries(wordings).flatMap(([count, { list }]) => {
    const days = rule[count as DayCount] ?? ''
    return days === '' ? [] : `${list}${days}天升级`
  })

export const isInEffect = (rule: RuleForm, count: DayCount) =>
  count === 'orderDays' ? Number(rule.orderDays) > 0 : !!rule[count]

export const objectionTo = ({ orderDays }: RuleForm) => (Number(orderDays) < 0 ? '订单后转化不能小于0' : undefined)
