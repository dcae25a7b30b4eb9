import { serviceKinds, serviceOrderKind } from '@/common/order-lists'
import { missingPart, shootingKindOf, type Booking } from '@/common/slots'
import { lastObstacle } from '../billing/billingChecks'
import { changeServiceType, forgetPackage, newRound, replaceRounds } from '../order/changes'
import type { KnownCustomer } from '../order/document'
import {
  blankCustomer,
  isServiceOrder,
  linesOf,
  type Order,
  type OrderHead,
  type Round,
  type ServiceType,
} from '../order/order'
import { filled, readBabies } from '../order/readOrder'

type Captions = [woman: string, man: string]
const parents: Captions = ['妈妈', '爸爸']
const { child, wedding, pregnancy, portrait, homeVisit, family } = serviceKinds.codes
const captionsByKind: Partial<Record<number | '', Captions>> = {
  [child]: parents,
  [wedding]: ['新娘', '新郎'],
  [pregnancy]: ['孕妈', '准爸'],
  [portrait]: ['女士', '先生'],
  [serviceOrderKind]: ['客户1', '客户2'],
  [homeVisit]: parents,
  [family]: parents,
}
/** Other kinds leave it to the service type. */
export const captionsOf = ({ serviceType }: OrderHead) => captionsByKind[serviceType]

/** The order goes over to a customer who was found. Their roles stay, unless the search tells others, and its staff. */
export function takeFamily(order: Order, known: KnownCustomer) {
  const { storeId, customerSex, spouseSex } = order.customer
  const told = { ...known, customerId: known.customerId || '' }
  order.customer = filled({ ...blankCustomer(), storeId, customerSex, spouseSex }, told)
  order.parentId = known.customerId || undefined
  order.babies = readBabies(known.babys)
}

/** Another service type needs another package. What doesn't come with one stays with its round. */
export function startOverAs(order: Order, type: ServiceType) {
  changeServiceType(order, type)
  if (isServiceOrder(order)) return
  forgetPackage(order.head)
  const blank = order.rounds.map(() => newRound(order.head))
  replaceRounds(order, blank, () => true)
  const isLeft = ({ spots, products, services }: Round) =>
    spots.some(({ id }) => id) || products.length + services.length > 0
  order.rounds = order.rounds.slice(0, Math.max(order.rounds.findLastIndex(isLeft), 0) + 1)
}

/** Takes a round out, and leaves its products and services to the first of the others. */
export function dissolveRound({ rounds }: Order, place: number) {
  const [gone] = rounds.splice(place, 1)
  rounds[0]!.products.push(...gone!.products)
  rounds[0]!.services.push(...gone!.services)
}

/** Of any appointments that the step shows. */
export const bookingObstacle = ({ head }: Order, shown: readonly { booking: Booking }[]) =>
  shown.map(({ booking }) => missingPart(shootingKindOf(head), booking)).find(Boolean)

export function priceObstacle({ seryPrice }: OrderHead) {
  if (seryPrice.trim() === '') return '套系价格不能为空!'
  if (!Number.isFinite(Number(seryPrice))) return '请输入正确的套系价格'
  if (Number(seryPrice) < 0) return '套系价格不能小于零！'
}

export const quantityObstacle = (order: Order) =>
  [...linesOf(order, 'products'), ...linesOf(order, 'services')].some(({ productNum }) => !Number.isInteger(productNum))
    ? '请输入合法的数字'
    : undefined

/** What keeps the second step from being saved. */
export function contentObstacle(order: Order) {
  if (isServiceOrder(order)) return linesOf(order, 'services').length ? lastObstacle(order) : '服务内容不能为空!'
  if (!order.head.seryName) return '请选择套系'
  return priceObstacle(order.head) ?? quantityObstacle(order) ?? bookingObstacle(order, linesOf(order, 'spots'))
}
