import { own } from '../../common/organisation/access'
import { ok, refuse } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { noteFollowUp } from '../addCustomer'
import { isOpenChannel } from '../choices'
import { objection, onTicked } from './ticked'

export const changeEndpoints = [
  onTicked<{ channelId?: number }>(
    'customer/batchUpdateChannel',
    'clientResourceManage_changeChannel',
    (call, customers) => {
      const channel = own(call, 'channels', call.body.channelId)
      if (!channel?.parentId) return refuse('请选择渠道')
      if (!isOpenChannel(call, channel)) return refuse('该渠道已停用')
      for (const { id, channelId } of customers.filter(({ channelId }) => channelId !== channel.id)) {
        call.collection('customers').patch(id, { channelId: channel.id, updateTime: momentText() })
        const details = `${call.collection('channels').find(channelId)?.channelName ?? '无'} → ${channel.channelName}`
        noteFollowUp(call, { customerId: id, clerkId: call.clerk.id, action: '修改渠道', details })
      }
      return ok(null, '渠道修改成功')
    },
  ),

  onTicked('customer/delete', 'clientResourceManage_delete', ({ collection }, customers) => {
    const books = [collection('orders'), collection('flows'), collection('memberCards')]
    const refusal = objection(
      customers,
      ({ id }) => books.some((book) => book.where({ customerId: id }).length) && '已有订单、收款或会员卡，不能删除',
    )
    if (refusal) return refusal
    for (const { id: customerId } of customers) {
      for (const kind of ['followUps', 'audits', 'customerTags', 'browsings', 'reminders'] as const) {
        collection(kind).removeWhere({ customerId })
      }
      for (const { id } of collection('customers').where({ promoterId: customerId })) {
        collection('customers').patch(id, { promoterId: undefined })
      }
      collection('customers').remove(customerId)
    }
    return ok()
  }),
]
