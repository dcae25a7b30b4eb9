import { orderPages, paymentsPage } from '../common/callers'
import { allowed, notAllowed } from '../common/organisation/access'
import { ok, refuse, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

/** The field of the store that keeps the text, by `type`. */
const fields: Partial<Record<string, 'orderInstructions' | 'productionInstructions'>> = {
  1: 'orderInstructions',
  2: 'productionInstructions',
}

/** Whoever may open a form on their pages may write the text at its foot. */
const noticePages = {
  orderInstructions: ['/orderManage', '/billing', paymentsPage],
  productionInstructions: orderPages,
}

export const noticeEndpoints = [
  route<{ type: number; printInstructions?: string }>(
    'post',
    'sorvane/store/updatePrintInstructions',
    orderPages,
    (call) => {
      const { collection, store, body } = call
      const field = fields[body.type]
      if (!field) return refuse('没有这种打印说明')
      if (!allowed(call, ...noticePages[field])) return notAllowed()
      collection('stores').patch(store.id, { [field]: body.printInstructions ?? '' })
      return ok(null, '保存成功')
    },
  ),
]

const productionInstructions = [
  '1、请当面核对所选照片和产品，签字确认后即进入制作，不再更换；',
  '2、看版时可提出修改意见，确认后不再改动；',
  '3、取件时请携带本单并结清余款，成品免费保管三个月。',
].join('\n')

const orderInstructions = [
  '1、本单经顾客签字后生效，请核对套系、产品和服务内容；',
  '2、如需改期，请提前3天联系门店；',
  '3、余款请于拍摄或服务当天结清；',
  '4、租借的礼服请按期归还，如有污损照价赔偿。',
].join('\n')

/** The first store has kept the usual agreement. */
export function seedNotices({ collection }: Studio) {
  collection('stores').patch(1, { productionInstructions })
  collection('stores').patch(2, { productionInstructions, orderInstructions })
}
