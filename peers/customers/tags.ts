import { notAllowed, own } from '../common/organisation/access'
import { ok, refuse, route } from '../kernel/endpoint'
import { noteFollowUp } from './addCustomer'
import { customerInCare, customerGone, viewerOf } from './customerRow'
import { aboutCustomer } from './history'

const editors = 'clientResourceManage_edit'

export const tagEndpoints = [
  aboutCustomer('customer/label/list/:id', ({ collection }, { id: customerId }) =>
    collection('customerTags')
      .where({ customerId })
      .flatMap(({ id, labelId }) => {
        const label = collection('labels').find(labelId)
        return label ? { id, labelId, labelName: label.labelName } : []
      }),
  ),
  route('post', 'customer/label/save', editors, (call) => {
    const customer = customerInCare(call, call.body.customerId)
    const label = own(call, 'labels', call.body.labelId)
    if (!customer) return customerGone()
    if (!viewerOf(call).mayEdit) return notAllowed()
    if (!label) return refuse('该标签已被删除')
    const tag = { customerId: customer.id, labelId: label.id }
    if (call.collection('customerTags').where(tag).length) return ok()
    call.collection('customerTags').insert(tag)
    noteFollowUp(call, {
      customerId: customer.id,
      clerkId: call.clerk.id,
      action: '添加标签',
      details: label.labelName,
    })
    return ok()
  }),
  route('get', 'customer/label/delete/:id', editors, (call) => {
    const tag = call.collection('customerTags').find(call.params.id)
    if (!tag || !customerInCare(call, tag.customerId)) return refuse('该标签已被删除')
    if (!viewerOf(call).mayEdit) return notAllowed()
    call.collection('customerTags').remove(tag.id)
    const details = call.collection('labels').find(tag.labelId)?.labelName
    noteFollowUp(call, { customerId: tag.customerId, clerkId: call.clerk.id, action: '删除标签', details })
    return ok()
  }),
]
