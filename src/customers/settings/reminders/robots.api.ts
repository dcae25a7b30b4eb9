import { storeApi } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export const pushTypes = codeTable([
  { code: 1, text: '新订单推送' },
  { code: 2, text: '前期收款推送' },
  { code: 3, text: '中期收款推送' },
  { code: 4, text: '选片加挑内容推送' },
  { code: 5, text: '选片收款推送' },
  { code: 6, text: '充值收款推送' },
  { code: 7, text: '其他收入收款推送' },
])

export interface RobotSetting {
  dingPushStatus: number
  dingRobotUrl: string
  /** A secret. */
  dingRobotSign: string
  wechatPushStatus: number
  wechatRobotUrl: string
}

export interface RobotTemplate {
  /** Null in a new one. */
  id: number | null
  pushType: number | ''
  pushTemplate: string
}

const path = '/robot/webhook/'

/** Undefined where the server takes settings but doesn't tell them. */
export const loadRobots = () =>
  storeApi.get<Partial<RobotSetting> | null | undefined>(`${path}setting/info`, undefined, {
    quiet: true,
    otherWay: async () => ({ ok: true, data: undefined, msg: '' }),
  })
export const saveRobots = (setting: RobotSetting) => storeApi.post(`${path}setting/save`, setting)
export const loadTemplates = () =>
  storeApi.get<RobotTemplate[]>(`${path}template/list`, undefined, { fields: { pushType: 'number' } })
export const saveTemplate = (template: RobotTemplate) => storeApi.post(`${path}template/save`, template)
export const deleteTemplate = ({ id }: RobotTemplate) => storeApi.get(`${path}deleteTemplateById/${id}`)
