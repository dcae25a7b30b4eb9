import { productStates } from '../../../facts/orders'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { blankOrderProduct, keyOf, type OrderProduct, type RoundKey } from '../orders/records'
import { itemBalances } from '../payments/balances'
import type { AddOnSale } from '../payments/records'
import { emptyProduct } from '../selection/copies'
import { followProducts, productStateTexts, productStatusOf } from './progress'

// Whichever screen puts a product into an order or takes one out: its photos, its debt and its way to the customer follow.

type Product = Readonly<OrderProduct>
type Sale = Readonly<AddOnSale>

const salesOf = ({ collection }: Studio, orderId: number) => collection('addOnSales').where({ orderId })

/** What the customer has bought on top of the package and no add-on sale asks for yet, with what it costs. */
export function unchargedProducts(studio: Studio, key: Partial<RoundKey>) {
  return studio
    .collection('orderProducts')
    .where(key)
    .map(({ id: detailId, orderId, productId, productName, addOnPrice }) => {
      const charged = salesOf(studio, orderId).flatMap(({ products = [] }) =>
        products.filter((one) => one.detailId === detailId),
      )
      const price = yuan(cents(addOnPrice) - sumOf(charged, (one) => cents(one.price)))
      return { detailId, productId, productName, price }
    })
    .filter(({ price }) => price > 0)
}

/** A sale without these products. What was taken off its price is shared by all that it sold. */
function saleWithout(sale: Sale, goneIds: number[]) {
  const all = sale.products ?? []
  const products = all.filter(({ detailId }) => !goneIds.includes(detailId))
  const worthOf = (list: typeof all) => sumOf(list, ({ price }) => cents(price))
  const due = cents(sale.receivables)
  const worth = worthOf(all)
  const gone = Math.round(((worth - worthOf(products)) * Math.min(due, worth)) / (worth || 1))
  return { products, receivables: yuan(due - gone) }
}

const salesWith = (studio: Studio, products: readonly Product[]) =>
  salesOf(studio, products[0]?.orderId ?? 0).flatMap((sale) => {
    const gone = products.filter(({ id }) => sale.products?.some(({ detailId }) => detailId === id))
    if (!gone.length) return []
    const goneIds = gone.map(({ id }) => id)
    return { sale, gone, left: saleWithout(sale, goneIds) }
  })

/** What is being made, or was handed over, can't be another product any more. */
export function whyMade(products: readonly Product[]) {
  const made = products.find((one) => productStatusOf(one) !== productStates.waiting)
  if (!made) return undefined
  const state = made.sendedTime ? '已发厂家' : productStateTexts[productStatusOf(made)]
  return `产品「${made.productName}」${state}，不能删除、移动或更换`
}

/** A sale of these products for which more has come than the others of it cost. */
const paidSaleOf = (studio: Studio, products: readonly Product[]) =>
  salesWith(studio, products).find(({ sale, left }) => {
    const received = itemBalances(studio, sale.orderId, sale.growNum, 'late').get(sale.id)?.received ?? 0
    return received > left.receivables
  })
export const isPaidByItself = (studio: Studio, product: Product) => paidSaleOf(studio, [product]) !== undefined

/** Why these products of an order have to stay in it. */
export function whyNotRemovable(studio: Studio, products: readonly Product[]) {
  const paid = paidSaleOf(studio, products)
  return whyMade(products) ?? (paid && `产品「${paid.gone[0]!.productName}」已收款，请先退款`)
}

/** Their photos are free again, and nobody owes them any more. Tells what has become of the sales that asked for them. */
export function removeProducts(studio: Studio, products: readonly Product[]) {
  const sales = studio.collection('addOnSales')
  const notes = salesWith(studio, products).map(({ sale, left }) => {
    const name = `加挑记录「${sale.addProduct || sale.productName}」`
    if (left.receivables || left.products.length) {
      sales.patch(sale.id, left)
      return `${name}改为${left.receivables}元`
    }
    sales.remove(sale.id)
    return `${name}已删除`
  })
  for (const { id, ...round } of products) {
    emptyProduct(studio, round, id)
    studio.collection('orderProducts').remove(id)
  }
  for (const round of roundsOf(products)) followProducts(studio, round)
  return notes
}

const roundsOf = (products: readonly Product[]) => [
  ...new Map(products.map((one) => [one.growNum, keyOf(one)] as const)).values(),
]

/** A product that joins others on their way, or an order that was collected, has its own way still to go. */
export function addProducts(studio: Studio, round: RoundKey, lines: Partial<OrderProduct>[]) {
  for (const line of lines)
    studio.collection('orderProducts').insert({ ...blankOrderProduct, productId: 0, ...line, ...keyOf(round) })
  if (lines.length) followProducts(studio, round)
}

/** The products are for the photos of another round now; what was sold with them stays sold. */
export function moveToRound(studio: Studio, products: readonly Product[], growNum: number) {
  for (const { id, ...round } of products) {
    emptyProduct(studio, round, id)
    studio.collection('orderProducts').patch(id, { growNum })
  }
  for (const round of [...roundsOf(products), { orderId: products[0]!.orderId, growNum }]) followProducts(studio, round)
}
