import { contentPlatform } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export const materialKinds = codeTable([
  { code: '1', text: '文章' },
  { code: '2', text: '海报' },
  { code: '3', text: '视频' },
  { code: '4', text: '图文' },
])

export const rewardKinds = codeTable({
  upload: { code: '1', text: '上传奖励' },
  views: { code: '2', text: '浏览量奖励' },
  uses: { code: '3', text: '使用量奖励' },
  customers: { code: '4', text: '获客量奖励' },
})

export interface RuleForm {
  id: number | ''
  ruleName: string
  fodderType: string
  ruleType: string
  /** The points. */
  total: string
  /** The count of views, uses or customers from which on they are given. */
  thresholdValue: string
}

export interface MaterialRule extends RuleForm {
  id: number
  createTime: string
}

export type RuleQuery = Pick<RuleForm, 'fodderType' | 'ruleType'>

const path = 'studio/fodderIntegralRule'
/** As the form's selects have them. */
const fields = { fodderType: 'text', ruleType: 'text', total: 'text', thresholdValue: 'text' } as const
export const loadRules = (query: RuleQuery & PageRequest) =>
  contentPlatform.post<Page<MaterialRule>>(`${path}/findList`, query, { fields })
export const loadRule = async (id: number) =>
  mapData(
    await contentPlatform.get<MaterialRule>(`${path}/findById/${id}`, undefined, {
      fields,
    }),
    ({ ruleName, fodderType, ruleType, total, thresholdValue }): RuleForm => ({
      id,
      ruleName,
      fodderType,
      ruleType,
      total,
      thresholdValue,
    }),
  )
export const saveRule = (form: RuleForm) => contentPlatform.post(`${path}/${form.id === '' ? 'add' : 'edit'}`, form)
export const deleteRule = (id: number) => contentPlatform.del(`${path}/delById/${id}`)
