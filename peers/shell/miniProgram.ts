import { qrCode } from '../demo-files'
import { ok, refuse, route } from '../kernel/endpoint'

interface QrCodeOrder {
  /** "0" stands for none, in both. */
  storeId?: number | string
  clerkId?: number | string
  /** Page and order that the code opens; without them the store's front. */
  paths?: string
  orderId?: number
}

export const miniProgramEndpoints = [
  /** A code that opens the customers' mini program. */
  route<QrCodeOrder>('post', 'mpOrder/getQrCode', 'everybody', ({ body, collection }) => {
    const { storeId, clerkId = '0', paths = 'index', orderId } = body
    if (!Number(storeId)) return ok(null)
    const store = collection('stores').find(storeId)
    if (!store) return refuse('该门店还没有开通小程序')
    return ok(qrCode(`${store.name} ${paths}?store=${store.id}&clerk=${clerkId}${orderId ? `&order=${orderId}` : ''}`))
  }),
]
