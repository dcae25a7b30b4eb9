import { own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { flagOf } from '../../kernel/lists'
import { gone, removing, secretMask } from './common'
import { reminderPages } from './menu'
import type { RobotSetting, RobotTemplate } from './records'

const noRobots = { dingPushStatus: 0, dingRobotUrl: '', hasSign: false, wechatPushStatus: 0, wechatRobotUrl: '' }

function objectionTo(robot: string, isOn: number, address: string) {
  if (isOn && !address) return `请先填写${robot}机器人地址`
  if (address && URL.parse(address)?.protocol !== 'https:') return `${robot}机器人地址须以 https:// 开头`
}

export const robotEndpoints = [
  route('get', 'robot/webhook/setting/info', reminderPages, ({ collection, store }) => {
    const { hasSign, ...setting } = collection('robotSettings').find(store.id) ?? noRobots
    return ok({ ...setting, dingRobotSign: hasSign ? secretMask : '' })
  }),
  route<Partial<RobotSetting> & { dingRobotSign?: string }>(
    'post',
    'robot/webhook/setting/save',
    reminderPages,
    ({ collection, store, body }) => {
      const { dingRobotUrl = '', wechatRobotUrl = '', dingRobotSign } = body
      const dingPushStatus = flagOf(body.dingPushStatus)
      const wechatPushStatus = flagOf(body.wechatPushStatus)
      const objection =
        objectionTo('钉钉', dingPushStatus, dingRobotUrl) ?? objectionTo('微信', wechatPushStatus, wechatRobotUrl)
      if (objection) return refuse(objection)
      const setting = { dingPushStatus, dingRobotUrl, hasSign: !!dingRobotSign, wechatPushStatus, wechatRobotUrl }
      collection('robotSettings').save({ ...setting, id: store.id })
      return ok(null, '保存成功')
    },
  ),

  route('get', 'robot/webhook/template/list', reminderPages, ({ collection, store }) =>
    ok(
      collection('robotTemplates')
        .where({ storeId: store.id })
        .toSorted((one, other) => one.pushType - other.pushType),
    ),
  ),
  route<Partial<RobotTemplate>>('post', 'robot/webhook/template/save', reminderPages, (call) => {
    const { collection, store, body } = call
    const stored = own(call, 'robotTemplates', body.id)
    if (body.id && !stored) return gone()
    const key = { storeId: store.id, pushType: Number(body.pushType) }
    const { pushTemplate } = body
    if (!(key.pushType >= 1 && key.pushType <= 7) || !pushTemplate?.trim()) return refuse('请填写推送类型和模板内容')
    const templates = collection('robotTemplates')
    if (templates.where(key).some(({ id }) => id !== stored?.id)) return refuse('该推送类型已有模板')
    return ok(templates.save({ ...key, pushTemplate, id: stored?.id }), '保存成功')
  }),
  route('get', 'robot/webhook/deleteTemplateById/:id', reminderPages, removing('robotTemplates')),
]
