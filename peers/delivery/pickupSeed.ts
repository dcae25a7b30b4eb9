import { appointmentTypes } from '../../facts/schedule'
import { moveProducts, type Move } from '../common/delivery/progress'
import { blankRework, pickupWays, type Rework } from '../common/delivery/records'
import { keyOf, type Round } from '../common/orders/records'
import { colleague, inTurn, momentAt, pastMoment } from '../customers/demoPeople'
import { picture } from '../demo-files'
import type { Studio } from '../kernel/records'
import { demoOrder, type DemoOrderName } from '../orders/demoOrder'

const categories = ['色差偏色', '产品破损', '排版有误', '尺寸不符']

/** Gives the rounds that are on their way to the customer a past: mail, reworks, pickups that are due. */
export function seedPickup(studio: Studio) {
  const { collection } = studio
  for (const storeId of [1, 2]) {
    for (const categoryName of categories) collection('reworkCategories').insert({ storeId, categoryName })
  }
  const productsOf = (round: Readonly<Round>) => collection('orderProducts').where(keyOf(round))
  const pickups = collection('appointments').where({ type: appointmentTypes.pickup })
  for (const { id } of pickups)
    collection('appointments').patch(id, {
      deliveryWay: inTurn(
        [0, 0, 0, 2].map((way) => pickupWays[way]!),
        id,
      ),
    })

  const receptionist = colleague(studio, 1, '前台')
  const mover = { collection, clerk: collection('clerks').find(receptionist.clerkId)! }
  const roundOfOrder = (name: DemoOrderName) => collection('rounds').where({ orderId: demoOrder(studio, name).id })[0]!

  /** Moves one product of an order, so many days ago. */
  function move(name: DemoOrderName, place: number, days: number, wish: Omit<Move, 'done'>) {
    const product = productsOf(roundOfOrder(name)).at(place)!
    moveProducts(mover, [product], { ...wish, done: true, time: pastMoment(-days, '14:20') })
    return product
  }
  function rework(name: DemoOrderName, place: number, days: number, fields: Partial<Rework>) {
    const product = move(name, place, days, { step: 'rework' })
    collection('reworks').insert({
      ...blankRework,
      ...keyOf(product),
      storeId: 1,
      clerkId: receptionist.clerkId,
      clerkStoreId: 1,
      orderDetailIdList: [product.id],
      createTime: pastMoment(-days, '14:20'),
      ...fields,
    })
  }
  const byStaff = { dutyType: '员工', dutyClerks: [{ type: '0', ...colleague(studio, 1, '设计师') }] }
  const { id, factoryName } = collection('factories').where({ storeId: 1 })[0]!
  const byFactory = { dutyType: '厂家', dutyClerks: [{ type: '1', clerkId: id, clerkName: factoryName }] }
  const photos = (...names: string[]) => names.map((name) => picture('album', name))

  // made again, and in the store since
  rework('reworked', 0, 2, { ...byStaff, categoryId: 3, remark: '封面上宝宝的名字写错了', imgUrlList: photos('封面') })
  move('reworked', 0, 1, { step: 'arrive' })
  // one round with its products in different places
  move('mailed', 0, 1, { step: 'mail', postNumber: 'SF1380246579012' })
  rework('mailed', -1, 0, {
    ...byFactory,
    categoryId: 2,
    remark: '边角磕碰，已退回重做',
    imgUrlList: photos('左上角', '背面', '外包装'),
  })
  move('arrived', 0, 0, { step: 'arrive' })
  rework('arrived', -1, 0, { ...byFactory, categoryId: 1, remark: '整体偏黄', imgUrlList: photos('成品', '原片') })

  const [overdue] = collection('appointments').where({
    orderId: demoOrder(studio, 'reworked').id,
    type: appointmentTypes.pickup,
  })
  collection('appointments').patch(overdue!.id, {
    arrangeStartDate: momentAt(-1, '16:00'),
    arrangeEndDate: momentAt(-1, '16:00'),
  })
  // this customer has bought only the files
  collection('orderProducts').removeWhere(keyOf(roundOfOrder('withoutProducts')))
}
