import { productStates, stageStates } from '../../../facts/orders'
import { appointmentTypes } from '../../../facts/schedule'
import type { Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { logOperation } from '../operationLog'
import { changeStage, keyOf, roundOf, staffOf, type OrderProduct, type RoundKey, type Staff } from '../orders/records'

/** A step is done where its time is set. `follows` is what goes when it is taken back. */
const steps = {
  send: { name: '发出', actionId: 152, time: 'sendedTime', follows: ['rework', 'arrive', 'mail', 'receive', 'take'] },
  rework: { name: '返工', actionId: 153, time: 'returnedTime', follows: ['arrive', 'mail', 'receive', 'take'] },
  arrive: { name: '到店', actionId: 154, time: 'backTime', follows: ['take'] },
  mail: { name: '邮寄', actionId: 155, time: 'postTime', follows: ['receive', 'take'] },
  receive: { name: '收件', actionId: 156, time: 'receiveTime', follows: ['take'] },
  take: { name: '取件', actionId: 157, time: 'takedTime', follows: [] },
} as const
export type Step = keyof typeof steps

export const productStateTexts = ['', '未发出', '已发出', '已到店', '已邮寄', '已取件', '已返工']

type Product = Readonly<OrderProduct>

/** When the customer got it: in the store, or by mail. */
const takenAt = ({ takedTime, receiveTime }: Product) => takedTime || receiveTime

/** The furthest step that a product has reached. */
export function productStatusOf(product: Product): number {
  if (takenAt(product)) return productStates.taken
  if (product.postTime) return productStates.mailed
  if (product.backTime) return productStates.inStore
  if (product.returnedTime) return productStates.reworked
  return product.sendedTime ? productStates.sent : productStates.waiting
}

const flag = (moment: string) => (moment ? '1' : '0')

/** A product with its state, its six flags and its factory's name, as every reply tells them. */
export const progressOf = ({ collection }: Studio, product: Product) => ({
  ...product,
  detailId: product.id,
  productStatus: productStatusOf(product),
  factoryName: collection('factories').find(product.factoryId)?.factoryName ?? '',
  isSended: flag(product.sendedTime),
  isReturned: flag(product.returnedTime),
  isBack: flag(product.backTime),
  isPost: flag(product.postTime),
  isReceive: flag(product.receiveTime),
  isTaked: flag(product.takedTime),
})

export interface Move {
  step: Step
  /** False takes the step back. */
  done: boolean
  /** Without one, a product keeps the factory that it has. */
  factoryId?: number
  postNumber?: string
  /** Who sends or hands over, where that isn't the user. */
  clerkId?: number
  /** Now unless given. */
  time?: string
}

/** What speaks against moving these products, in words for the user. */
function whyNotMovable(products: readonly Product[], { step, done, postNumber }: Move) {
  const first = (holds: (product: Product) => unknown, text: string) => {
    const product = products.find(holds)
    return product && `${product.productName}${text}`
  }
  if (!products.length) return '请勾选相应产品'
  if (!done) return undefined
  if (step === 'send' && products.every(hasLeftFactory)) {
    const [product] = products
    return `${product!.productName}${productStateTexts[productStatusOf(product!)]}，重新制作请先返工`
  }
  if (step === 'arrive') return first(({ postTime }) => postTime, '已邮寄，不能设为到店')
  if (step === 'receive') return first(({ postTime }) => !postTime, '还未邮寄，不能设为收件')
  if (step !== 'mail') return undefined
  return postNumber ? first(({ backTime }) => backTime, '已到店，不能邮寄') : '请填写邮寄单号'
}

/** Whoever sends the rest of an order leaves these where they are. */
const hasLeftFactory = (product: Product) => Boolean(product.backTime || product.postTime || takenAt(product))

function without(names: readonly Step[]): Partial<OrderProduct> {
  return {
    ...Object.fromEntries(names.map((name) => [steps[name].time, ''])),
    ...(names.includes('send') && { factoryId: '', sendedId: '' }),
    ...(names.includes('mail') && { postNumber: '' }),
    ...(names.includes('take') && { takedId: '' }),
  }
}

/** Undefined where the product is there already. Sending, mailing and reworking can be done again. */
function changeOf(product: Product, move: Move & { time: string; clerkId: number }): Partial<OrderProduct> | undefined {
  const { step, time, clerkId } = move
  const { time: field, follows } = steps[step]
  if (!move.done) return product[field] ? without([step, ...follows]) : undefined
  if (step === 'send' && hasLeftFactory(product)) return undefined
  if (step === 'send') return { sendedTime: time, sendedId: clerkId, factoryId: move.factoryId ?? product.factoryId }
  if (step === 'rework') return { ...without(follows), returnedTime: time }
  if (step === 'mail') return { postTime: product.postTime || time, postNumber: move.postNumber }
  return product[field] ? undefined : { [field]: time, ...(step === 'take' && { takedId: clerkId }) }
}

interface Pickup {
  status: number
  finished: string
  clerks: Staff[]
  /** The pickup was noted by mistake: the customer is still expected on that day. */
  isTakenBack?: boolean
}

/** Ends or reopens the pickup of a round, and its appointment with it. */
export function setPickup(studio: Studio, key: RoundKey, { status, finished, clerks, isTakenBack }: Pickup) {
  const round = roundOf(studio, key)!
  const wasOver = round.stages.taked.status === stageStates.done
  changeStage(studio, round.id, 'taked', { status, finished, ...(clerks.length && { clerks }) })
  const appointments = studio.collection('appointments')
  const last = appointments.where({ ...keyOf(key), type: appointmentTypes.pickup }).at(-1)
  if (!last || wasOver === Boolean(finished)) return
  if (finished || isTakenBack) {
    appointments.patch(last.id, { status: finished ? stageStates.done : stageStates.waiting })
    return
  }
  // the customer has come for the others, and gets another day for what is made now
  const { id: _, ...visit } = last
  appointments.insert({ ...visit, status: stageStates.waiting, arrangeStartDate: '', arrangeEndDate: '' })
}

/** A round is sent out, or picked up, when all its products are. For whoever moves, adds or removes products. */
export function followProducts(studio: Studio, key: RoundKey, { isTakenBack = false } = {}) {
  const products = studio.collection('orderProducts').where(keyOf(key))
  if (!products.length) return
  function stageOf(moments: string[], who: 'sendedId' | 'takedId') {
    const finished = moments.includes('') ? '' : moments.toSorted().at(-1)!
    const begun = moments.some(Boolean) ? stageStates.running : stageStates.waiting
    const status = finished ? stageStates.done : begun
    const ids = new Set(products.map((product) => product[who]))
    return {
      status,
      finished,
      clerks: staffOf(
        studio,
        [...ids].map((clerkId) => ({ clerkId })),
      ),
    }
  }
  // what is made in the house arrives without having been sent
  const left = products.map(
    (one) => one.sendedTime || one.returnedTime || one.backTime || one.postTime || one.takedTime,
  )
  const { clerks, ...sent } = stageOf(left, 'sendedId')
  changeStage(studio, roundOf(studio, key)!.id, 'sended', { ...sent, ...(clerks.length && { clerks }) })
  setPickup(studio, key, { ...stageOf(products.map(takenAt), 'takedId'), isTakenBack })
}

type Mover = Pick<Call, 'collection' | 'clerk'>

export const logStep = (call: Mover, key: RoundKey, step: Step, content: string, createTime = momentText()) =>
  logOperation(call, key, { actionId: steps[step].actionId, content, createTime })

/**
 * The only code that moves products, of one round or of many: it stamps them, lets their rounds follow and writes the
 * orders' operation log. Gives what speaks against it, and then nothing was written.
 *
 *     const objection = moveProducts(call, products, { step: 'send', done: true })
 *     return objection ? refuse(objection) : ok()
 */
export function moveProducts(call: Mover, products: readonly Product[], move: Move): string | undefined {
  const objection = whyNotMovable(products, move)
  if (objection) return objection
  const { step, done, time = momentText(), clerkId = call.clerk.id } = move
  const moved = products.filter((product) => {
    const change = changeOf(product, { ...move, time, clerkId })
    if (change) call.collection('orderProducts').patch(product.id, change)
    return change
  })
  const factory = call.collection('factories').find(move.factoryId)?.factoryName
  const detail = done && ((step === 'send' && factory) || (step === 'mail' && `单号${move.postNumber}`))
  const what = `${done ? '已' : '重置为未'}${steps[step].name}${detail ? `（${detail}）` : ''}`
  for (const round of new Set(moved.map((product) => roundOf(call, product)!))) {
    const own = moved.filter(({ orderId, growNum }) => orderId === round.orderId && growNum === round.growNum)
    followProducts(call, round, { isTakenBack: !done })
    logStep(call, round, step, own.map(({ productName }) => productName).join('、') + what, time)
  }
  return undefined
}
