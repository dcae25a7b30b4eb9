import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const page = '/fodderIntegralRule'
const gone = refuse('该规则不存在或已删除')

const blankRule = {
  ruleName: '',
  /** "1" articles, "2" posters, "3" videos, "4" image-texts. */
  fodderType: '',
  /** For "1" an upload, "2" views, "3" uses, "4" customers won. */
  ruleType: '',
  /** The points, and the count from which on they are given. */
  total: '',
  thresholdValue: '',
}

/** What staff earn by the materials that they offer. */
export interface MaterialRule extends Readonly<typeof blankRule> {
  id: number
  storeId: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    materialRules: MaterialRule
  }
}

const lines: [ruleName: string, fodderType: string, ruleType: string, total: string, thresholdValue?: string][] = [
  ['原创文章上传', '1', '1', '20'],
  ['文章阅读满百', '1', '2', '10', '100'],
  ['文章带来新客', '1', '4', '50', '1'],
  ['海报被同事使用', '2', '3', '5', '10'],
  ['短视频上传', '3', '1', '30'],
  ['短视频播放过千', '3', '2', '40', '1000'],
  ['图文被转发', '4', '3', '8', '20'],
]

function seedRules({ collection }: Studio) {
  lines.forEach(([ruleName, fodderType, ruleType, total, thresholdValue = ''], place) =>
    collection('materialRules').insert({
      storeId: 1,
      ruleName,
      fodderType,
      ruleType,
      total,
      thresholdValue,
      createTime: minutesAgo((lines.length - place) * 6 * 1440 + 95),
    }),
  )
}

function formOf(body: object) {
  const form = saveForm(body, blankRule)
  const isSound = form.ruleName && form.fodderType && form.ruleType && /^\d+$/.test(form.total)
  return isSound ? form : undefined
}
const incomplete = refuse('请补全积分规则')

const path = (name: string) => `studio/fodderIntegralRule/${name}`

const endpoints = [
  route('post', path('findList'), page, ({ collection, store, body }) => {
    const rules = collection('materialRules').where({ storeId: store.id }).toReversed()
    return ok(pageOf(filterRows(rules, body, { fodderType: true, ruleType: true }), body))
  }),
  route('get', path('findById/:id'), page, (call) => {
    const rule = own(call, 'materialRules', call.params.id)
    return rule ? ok(rule) : gone
  }),
  route('post', path('add'), page, ({ collection, store, body }) => {
    const form = formOf(body)
    if (!form) return incomplete
    collection('materialRules').insert({ ...form, storeId: store.id, createTime: momentText() })
    return ok()
  }),
  route('post', path('edit'), page, (call) => {
    const rule = own(call, 'materialRules', call.body.id)
    const form = formOf(call.body)
    if (!rule) return gone
    if (!form) return incomplete
    call.collection('materialRules').patch(rule.id, form)
    return ok()
  }),
  route('delete', path('delById/:id'), page, (call) => {
    const rule = own(call, 'materialRules', call.params.id)
    if (!rule) return gone
    call.collection('materialRules').remove(rule.id)
    return ok()
  }),
]

export const materialRules: Area = {
  name: 'materialRules',
  seeds: { rules: seedRules },
  menu: [{ directory: '素材', name: '素材积分规则', url: page, roles: [] }],
  endpoints: { openPlatform: endpoints },
}
