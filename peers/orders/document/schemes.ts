import { orderPages } from '../../common/callers'
import { findBuyer } from '../../common/orders/findOrders'
import { picture } from '../../demo-files'
import { ok, route } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'

export const schemeEndpoints = [
  route('get', 'photoScheme/getCustomerSchemeList/:customerId', orderPages, (call) => {
    const customer = findBuyer(call, call.params.customerId)
    if (!customer) return ok([])
    const schemes = call.collection('photoSchemes').where({ customerId: customer.id })
    return ok(schemes.map(({ id, schemeName }) => ({ photoSchemeId: id, schemeName })))
  }),
]

/** Some customers have talked their shooting over already. */
export function seedSchemes({ collection }: Studio) {
  const names = ['清新森系方案', '复古胶片方案', '简约纯色方案']
  for (const { id } of collection('customers').all()) {
    if (id % 4) continue
    const schemeName = names[id % names.length]!
    collection('photoSchemes').insert({
      customerId: id,
      schemeName,
      imgUrl: [picture('camera', schemeName)],
      status: 1,
    })
  }
}
