import type { Reminder as ShownReminder } from '../../../src/shell/frame/header/reminders/reminder'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

type Customer = Omit<ShownReminder, 'id' | 'remindType' | 'remindContent' | 'remindTime'>

const customers: Customer[] = [
  ['SV2601', '美团', '王梓涵妈妈', '13911110001', 'zihan_ma', 'FOLLOW', '已邀约'],
  ['SV2602', '小红书', '李沐宸妈妈', '13911110002', null, 'ALLOT', '待分配'],
  ['SV2603', '老客转介绍', '张一诺爸爸', '13911110003', 'yinuo88', 'AUDIT', '待审核'],
  ['SV2604', '抖音', '刘思远妈妈', '13911110004', 'liu-siyuan', 'FOLLOW', '考虑中'],
].map(([number, channelName, name, mobile, wechatNumber, firstStatusCode, secondStatusName], index) => ({
  customerId: index + 1,
  number: number!,
  channelName: channelName!,
  name: name!,
  mobile: mobile!,
  wechatNumber: wechatNumber!,
  firstStatusCode: firstStatusCode!,
  secondStatusName: secondStatusName!,
}))

const nobody: Customer = {
  customerId: 0,
  firstStatusCode: null,
  secondStatusName: null,
  number: null,
  channelName: null,
  name: null,
  mobile: null,
  wechatNumber: null,
}

/** Kind, text and customer of one reminder of each kind. */
const events: [remindType: string, remindContent: string, customer: Customer | undefined][] = [
  ['1', '您有一条新客资：王梓涵妈妈，请尽快联系', customers[0]],
  ['2', '李沐宸妈妈已超过 3 天未跟进', customers[1]],
  ['12', '张一诺爸爸预约了周六上午的拍摄档期', customers[2]],
  ['3', '林晓棠把客资“刘思远妈妈”转移给了您', customers[3]],
  ['4', '有 5 条客资等待分配', nobody],
  ['5', '张一诺爸爸的客资等待您审核', customers[2]],
  ['6', '王梓涵妈妈已成交订单，套系“百天成长记”', customers[0]],
  ['7', '刘思远妈妈的无效申请已审核通过', customers[3]],
  ['8', '李沐宸妈妈的无效申请被打回：请补充跟进记录', customers[1]],
  ['10', '新录入的客资与“王梓涵妈妈”手机号重复', customers[0]],
  ['11', '客资导入失败：第 12 行手机号格式不正确', nobody],
]

const reminderOf = (index: number) => {
  const [remindType, remindContent, customer = nobody] = events[index % events.length]!
  return { ...customer, remindType, remindContent }
}

export function seedReminders({ collection }: Studio) {
  for (const clerkId of [1, 2]) {
    for (let index = events.length - 1; index >= 0; index--) {
      collection('reminders').insert({
        ...reminderOf(index),
        clerkId,
        remindTime: minutesAgo(10 + index * 95),
        status: index < 7 ? 0 : 1,
      })
    }
  }
}

/** Something new happened around a customer of this staff member. */
export const addReminder = ({ collection }: Studio, clerkId: number) =>
  collection('reminders').insert({
    ...reminderOf(collection('reminders').where({ clerkId }).length),
    clerkId,
    remindTime: momentText(),
    status: 0,
  })
