import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { addRunningSelection } from '../../../test/settling'
import { colleague } from '../../customers/demoPeople'
import { addFlow } from '../../payments/addFlow'
import { orderRow } from '../orders/orderRow'
import { roundOf } from '../orders/records'
import { balanceOf } from '../payments/balances'
import { pickFigures } from '../selection/copies'
import { unchargedProducts } from './orderProducts'
import { moveProducts } from './progress'

/** The customer selects, and buys products of the catalogue at 380 each. */
function open(sery?: string) {
  const { records, ask } = askStudio()
  const selection = addRunningSelection(records, sery)
  const { key, round } = selection
  const clerk = records.collection('clerks').find(colleague(records, 1, '前台').clerkId)!
  const call = (path: string, body: object) =>
    ask(clerk.id, `post /erpApi/sorvane/${path}`, { ...key, ...body }) as Promise<{ code: number; msg: string }>
  const [cheap, dear] = records.collection('products').where({ storeId: 1, status: 0 })
  records.collection('products').patch(cheap!.id, { productPrice: '380' })
  records.collection('products').patch(dear!.id, { productPrice: '580' })
  const lines = (growNum = 1) => records.collection('orderProducts').where({ ...key, growNum })

  return {
    ...selection,
    records,
    clerk,
    call,
    lines,
    dear: dear!.id,
    async buy(pieces = 1) {
      const products = Array.from({ length: pieces }, () => ({ productId: cheap!.id }))
      await call('selectedFilm/addPickProducts', { products })
      return lines().slice(-pieces)
    },
    sell: (receivables: number, detailIds: number[], addProduct = '摆台') =>
      call('selectedFilm/addPickOrderTrade', {
        receivables,
        addProduct,
        detailIds,
        payeeClerks: [{ clerkId: clerk.id }],
      }),
    pay: (received: number) =>
      addFlow(records, { ...key, customerId: round.customerId, storeId: 1, status: 3, collectionTypeId: 3, received }),
    uncharged: () => unchargedProducts(records, key).map(({ price }) => price),
    due: () => balanceOf(records, key.orderId, 1).late.due,
    /** As 改价格和产品 saves it. */
    save(change: (products: object[][]) => unknown, delDetailIds: number[] = []) {
      const orderInfo = { orderId: key.orderId, seryPrice: records.collection('orders').find(key.orderId)!.seryPrice }
      const rounds = records.collection('rounds').where(key.growNum ? { orderId: key.orderId } : key)
      const products = rounds.map(({ growNum }) =>
        lines(growNum).flatMap(({ id, pNumber, ...line }) =>
          delDetailIds.includes(id) ? [] : { ...line, detailId: id, pnumber: pNumber },
        ),
      )
      change(products)
      const productInfo = products.map((own, place) => ({ growNum: place + 1, products: own }))
      return call('erpOrder/update', { orderInfo, productInfo, delDetailIds })
    },
  }
}

test('each product that is bought, and each upgrade, is charged on its own', async () => {
  const { buy, sell, call, uncharged, key, products, records, dear } = open()
  const [first] = await buy()
  expect(uncharged()).toEqual([380])
  await sell(380, [first!.id])
  await buy()
  expect(uncharged()).toEqual([380])

  records.collection('orderProducts').patch(products[0]!.id, { productPrice: 180 })
  for (const delDetailId of [products[0]!.id, first!.id])
    await call('selectedFilm/upgradeProduct', { order_id: key.orderId, delDetailId, productId: dear })
  expect(uncharged()).toEqual([400, 200, 380])
})

test('a product that is given up is owed no more; of a sale of several its part goes', async () => {
  const { buy, sell, call, due, lines, pay } = open()
  const bought = await buy(3)
  const [one, two, three] = bought.map(({ id }) => id)
  await sell(700, [one!, two!], '两个摆台')
  await sell(380, [three!])
  const remove = (...delDetailIds: number[]) => call('selectedFilm/delAddPickProducts', { delDetailIds })
  expect((await remove(one!)).msg).toBe('删除成功，加挑记录「两个摆台」改为350元')
  expect((await remove(three!)).msg).toBe('删除成功，加挑记录「摆台」已删除')
  expect(due()).toBe(350)

  pay(100)
  expect([(await remove(two!)).msg, lines().some(({ id }) => id === two)]).toEqual([
    expect.stringContaining('已收款，请先退款'),
    true,
  ])
})

test('a product struck from the order frees its photos and its debt; at the factory it stays as it is', async () => {
  const { records, key, buy, sell, save, due, products, clerk, photos, lines } = open()
  const [bought] = await buy()
  await sell(380, [bought!.id])
  const picked = products[0]!
  const before = pickFigures(records, key).selectNum
  expect((await save(() => {}, [picked.id, bought!.id])).msg).toContain('加挑记录「摆台」已删除')
  expect([due(), records.collection('photos').find(photos[0]!.id)!.detailIds, before]).toEqual([0, [-1], 5])

  moveProducts({ collection: records.collection, clerk }, lines().slice(0, 1), { step: 'send', done: true })
  const fewer = await save(([own]) => Object.assign(own![0]!, { productNum: 0 }))
  expect([fewer.msg, lines()[0]!.productNum]).toEqual([expect.stringContaining('已发厂家'), 1])
})

test('a product that is put into another shooting is still the one that was sold', async () => {
  const { buy, sell, save, due, uncharged, lines } = open('三次成长记录')
  const [bought] = await buy()
  await sell(380, [bought!.id])
  const { id, pNumber: pnumber, ...line } = bought!
  await save((rounds) => rounds[1]!.push({ ...line, pnumber }), [id])
  expect([lines(2).at(-1)!.id, due(), uncharged()]).toEqual([id, 380, []])
})

test('a product that is bought after the pickup is made and collected on its own day', async () => {
  const { records, key, clerk, call, buy, lines } = open()
  const row = () => orderRow(records, roundOf(records, key)!)
  const mover = { collection: records.collection, clerk }
  const book = (bookingPickUp: string) => call('hairpiece/updatePickUp', { operateType: 0, bookingPickUp })
  await book('2030-01-05 10:00')
  for (const step of ['arrive', 'take'] as const) moveProducts(mover, lines(), { step, done: true })
  expect(row()).toMatchObject({ orderStatus: '已取件完成', bookingPickUp: '2030-01-05 10:00:00' })

  await buy()
  expect(row()).toMatchObject({ takedStatus: '2', bookingPickUp: '' })
  expect(await call('selectedFilm/getSelectedFilmInfo', {})).toMatchObject({ data: { bookingPickUp: '' } })
  await book('2031-01-05 10:00')
  moveProducts(mover, lines(), { step: 'send', done: true })
  // the others stay with the customer
  expect(lines().map(({ sendedTime, takedTime }) => [sendedTime !== '', takedTime !== ''])).toEqual([
    ...Array.from({ length: 3 }, () => [false, true]),
    [true, false],
  ])
  moveProducts(mover, lines().slice(-1), { step: 'take', done: true })
  expect(row()).toMatchObject({ orderStatus: '已取件完成', bookingPickUp: '2031-01-05 10:00:00' })
})
