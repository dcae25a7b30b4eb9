import { isOperator, notAllowed } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankRule } from './records'

export const rulePage = '/scoreRule'

const lines: [detail: string, grade: number, count: number, cycle: number][] = [
  ['每日签到', 2, 2, 7],
  ['发布动态', 5, 15, 0],
  ['发布成长报告', 10, 10, 0],
  ['评论他人的动态', 1, 10, 0],
  ['分享文章给好友', 3, 9, 0],
  ['邀请好友注册', 50, 100, 0],
  ['完善宝宝资料', 20, 20, 0],
  ['置顶一条动态（消耗）', 30, 0, 0],
]

export function seedScoreRules({ collection }: Studio) {
  for (const [place, [detail, grade, count, cycle]] of lines.entries()) {
    const updateTime = minutesAgo((place * 13 + 20) * 1440)
    collection('scoreRules').insert({ scoreType: place + 1, detail, grade, count, cycle, updateTime })
  }
}

const isPoints = (points: number) => points >= 0 && points <= 100

export const scoreRuleEndpoints = [
  route('get', 'quenby/scoreRule/list', rulePage, ({ collection }) => ok(collection('scoreRules').all())),
  route('get', 'quenby/scoreRule/getScoreRuleById/:id', rulePage, ({ collection, params }) => {
    const rule = collection('scoreRules').find(params.id)
    return rule ? ok(rule) : refuse('该规则不存在')
  }),
  route('post', 'quenby/scoreRule/update', rulePage, (call) => {
    if (!isOperator(call)) return notAllowed()
    const form = saveForm(call.body, blankRule)
    if (![form.grade, form.count, form.cycle].every(isPoints)) return refuse('积分应在 0 到 100 之间')
    const rule = call.collection('scoreRules').patch(call.body.id, { ...form, updateTime: momentText() })
    return rule ? ok() : refuse('该规则不存在')
  }),
]
