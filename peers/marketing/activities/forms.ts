import { activityStatusOf, blankActivity, type Activity } from '../../common/marketing/activities'
import { momentOf } from '../../kernel/days'
import type { Call, Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { whyNotSavable } from './whyNotSavable'

const hasSignUps = ({ collection }: Studio, activityId: number) =>
  collection('signUps').where({ activityId }).length > 0

/** An activity as its editor and the customers' pages have it: in one piece. */
export function activityForm(studio: Studio, activity: Readonly<Activity>) {
  const { id, activityType, shareTitle, shareIco, activityStime, activityEtime, userPhone, preOrderId, preGrowNum } =
    activity
  return {
    ...activity.form,
    id,
    activityType,
    shareTitle,
    shareIco,
    activityStime,
    activityEtime,
    userPhone,
    preOrderId,
    preGrowNum,
    activityStatus: activityStatusOf(activity),
    hasOrder: hasSignUps(studio, id),
  }
}

/** What the page sends of an activity beside the form: the service knows it better. */
const notOfForm = [...Object.keys(blankActivity), 'id', 'activityStatus', 'hasOrder', 'createTime', 'storeId']
const formOf = (sent: Fields) => Object.fromEntries(Object.entries(sent).filter(([name]) => !notOfForm.includes(name)))

const text = (value: unknown) => String(value ?? '')

function phoneOfOrder({ collection }: Studio, orderId: unknown) {
  const order = collection('orders').find(orderId)
  return order && collection('customers').find(order.customerId)?.mobile
}

/** Saves what an editor sends: a new activity, or all of a stored one. A text says why not. */
export function keepActivity(call: Call, kinds: number[]): Readonly<Activity> | string {
  const { body, clerk, store } = call
  const activities = call.collection('activities')
  const stored = activities.find(body.id)
  if (body.id && (stored?.storeId !== store.id || stored.deletedAt || !kinds.includes(stored.activityType)))
    return '该活动不存在或已删除'
  const fields = {
    activityType: Number(body.activityType),
    shareTitle: text(body.shareTitle),
    shareIco: text(body.shareIco),
    activityStime: momentOf(body.activityStime),
    activityEtime: momentOf(body.activityEtime, '23:59:59'),
    // who may not read it leaves it out
    userPhone: text(body.userPhone ?? (stored?.userPhone || phoneOfOrder(call, body.preOrderId))),
    preOrderId: Number(body.preOrderId) || 0,
    preGrowNum: Number(body.preGrowNum) || 0,
  }
  if (!kinds.includes(fields.activityType)) return '活动类型不正确'
  if (!fields.shareTitle) return '请输入分享标题'
  if (!fields.activityStime || fields.activityEtime <= fields.activityStime) return '请选择活动时间'
  const form = formOf(body)
  const objection = whyNotSavable(call, fields.activityType, form)
  if (objection) return objection
  if (!stored) {
    const own = { storeId: store.id, createrId: clerk.id, createTime: momentText(), deletedAt: '' }
    return activities.insert({ ...blankActivity, ...fields, ...own, form })
  }
  const isOtherDeal =
    fields.activityType !== stored.activityType || Number(form.payPrice ?? 0) !== Number(stored.form.payPrice ?? 0)
  if (isOtherDeal && hasSignUps(call, stored.id)) return '活动已有人报名，不能再修改活动类型和报名费用'
  return activities.patch(stored.id, { ...fields, form })!
}
