import { ElMessageBox } from 'element-plus'
import { expect, test, vi } from 'vitest'
import { copyOf } from '@/core/helpers/copyOf'
import { pick } from '@/core/helpers/omit'
import { addGrowthOrder } from '@test/orders'
import { openStudio } from '@test/screen'
import { addRoundAt, addSpot, moveRound, takeCustomer, takePackage } from './changes'
import { blankBaby, blankProduct, blankSpot, linesOf, type Order } from './order'
import { loadOrder } from './order.api'
import { takeInOrder } from './sharing'

interface Deed {
  does: (order: Order) => unknown
  /** What it is about, in any version of the order. */
  about: (order: Order) => unknown
}

const field = <Part extends object>(part: (order: Order) => Part, change: Partial<Part>): Deed => ({
  does: (order) => Object.assign(part(order), change),
  about: (order) => Object.keys(change).map((name) => part(order)[name as keyof Part]),
})
const at = (day: string) => ({ booking: { day, start: '09:00', end: '10:00', dayId: '' as const } })
const spotAt = (name: string) => (order: Order) =>
  linesOf(order, 'spots').find(({ scenicName }) => scenicName === name) ?? blankSpot()
const book = (day: string): Deed => ({
  does: (order) => Object.assign(spotAt('奶油客厅')(order), at(day)),
  about: (order) => linesOf(order, 'spots').some(({ booking }) => booking.day === day),
})
const names = (order: Order) => linesOf(order, 'products').map(({ productName }) => productName)
const other = { ...blankProduct(), productName: '摆台', productId: 9 }
const offer = {
  seryName: '全家福',
  seryPrice: 1200,
  seryGrowScenics: [1, 2, 3].map((growNum) => ({ growNum, seryScenics: [{ scenicId: 7, scenicName: '草坪' }] })),
  seryGrowProducts: [{ growNum: 1, seryProducts: [{ productId: 3, productName: '相框' }] }],
}

/** As the service gives it back: what is new has ids, rounds are numbered by their places, and the first is the next. */
function saved(order: Order, was: Order) {
  let id = 10_000
  for (const [place, { spots, products, services }] of order.rounds.entries()) {
    for (const line of [...spots, ...products, ...services]) line.id ??= ++id
    for (const spot of spots) spot.kept = { ...spot.kept, growNum: place + 1 }
  }
  const [next] = order.rounds[0]!.spots
  if (next!.id !== was.rounds[0]!.spots[0]!.id) Object.assign(order.head, pick(next!, ['booking', 'studioId']))
  return order
}

const deeds: Record<string, Deed> = {
  remark: field(({ head }) => head, { remark: '老客户' }),
  price: field(({ head }) => head, { seryPrice: '4800' }),
  staff: field(({ head }) => head, { orderClerks: [{ clerkId: 2, name: '周川' }] }),
  phone: field(({ customer }) => customer, { mobile: '13900000000' }),
  home: field(({ customer }) => customer, { province: 11, provinceName: '北京市', city: 12, cityName: '北京市' }),
  wedding: field(({ head }) => head, { marryDate: '2027-05-01' }),
  lunar: field(({ head }) => head, { marryIsLunar: 1 }),
  time: book('2027-03-01'),
  'other time': book('2027-03-02'),
  'next time': field(({ head }) => head, at('2027-02-01')),
  counts: field(spotAt('森林小屋'), { originalPhotoNum: 99 }),
  'size of a product': field(
    (order) => linesOf(order, 'products').find(({ productName }) => productName === '百天纪念绘本') ?? blankProduct(),
    { pNumber: '12寸' },
  ),
  'one more product': {
    does: ({ rounds }) => rounds[0]!.products.push(other),
    about: (order) => names(order).includes('摆台'),
  },
  'a product less': {
    does: ({ rounds }) => rounds[0]!.products.shift(),
    about: (order) => names(order).includes('百天纪念绘本'),
  },
  'a place more': {
    does: ({ rounds }) => {
      const round = rounds.find(({ spots }) => spots[0]!.scenicName === '奶油客厅')
      if (round) addSpot(round, round.spots[0]!, { id: 6, scenicName: '天台' } as never)
    },
    about: ({ rounds }) =>
      rounds.find(({ spots }) => spots.some(({ scenicName }) => scenicName === '天台'))?.products[0]?.productName,
  },
  'the first round less': {
    does: ({ rounds }) => rounds.shift(),
    about: (order) => linesOf(order, 'spots').some(({ scenicName }) => scenicName === '云朵摇篮'),
  },
  'a round less': { does: ({ rounds }) => rounds.pop(), about: (order) => names(order).includes('照片墙九件套') },
  'a round more': {
    does: (order) => addRoundAt(order, { id: 5, scenicName: '海边' } as never),
    about: (order) => linesOf(order, 'spots').some(({ scenicName }) => scenicName === '海边'),
  },
  'rounds exchanged': {
    does: (order) => moveRound(order, 2, 0),
    about: (order) => names(order).indexOf('星空圣经册') < names(order).indexOf('彩虹水晶册'),
  },
  child: {
    does: ({ babies }) => babies.push({ ...blankBaby(), babyName: '果果' }),
    about: ({ babies }) => babies.length,
  },
  package: {
    does: (order) => takePackage(order, 77, offer),
    about: (order) => [order.head.seryId, order.head.seryPrice, names(order)],
  },
  customer: {
    does: (order) => takeCustomer(order, { customerId: 70, name: '林晚', mobile: '13700000000', babys: [] }),
    about: ({ customer, babies }) => [customer.customerId, customer.name, customer.mobile, babies.length],
  },
}

test.each(Object.keys(deeds))(
  'whoever does another thing to an order meanwhile, nothing is lost unasked: %s',
  async (own) => {
    const studio = openStudio()
    const stored = await loadOrder(addGrowthOrder(studio).id)
    if (!stored.ok) throw new Error('no order')
    const was = stored.data
    const after = ({ does }: Deed) => {
      const order = copyOf(was)
      does(order)
      return order
    }
    const box = vi.spyOn(ElMessageBox, 'confirm')
    const faults: string[] = []
    for (const [name, theirs] of Object.entries(deeds)) {
      if (name === own) continue
      for (const answer of ['mine', 'theirs']) {
        box.mockReset()
        if (answer === 'mine') box.mockResolvedValue({ action: 'confirm' } as never)
        else box.mockRejectedValue('cancel')
        const [mine, now] = [after(deeds[own]!), saved(after(theirs), was)]
        const taken = await takeInOrder(was, mine, now)
        const stays = (deed: Deed, version: Order) =>
          JSON.stringify(deed.about(taken!.mine)) === JSON.stringify(deed.about(version))
        const isAsked = box.mock.calls.length > 0
        if (!stays(deeds[own]!, mine) && !(isAsked && answer === 'theirs') && !taken!.isHeld)
          faults.push(`${own} is lost by ${name}, ${isAsked ? answer : 'unasked'}`)
        if (!stays(theirs, now) && !(isAsked && answer === 'mine'))
          faults.push(`${name} is lost by ${own}, ${isAsked ? answer : 'unasked'}`)
      }
    }
    expect([...new Set(faults)]).toEqual([])
  },
)

const first = (order: Order) => order.rounds[0]!.spots[0]!
test.each<[string, (order: Order) => unknown, (order: Order) => unknown, boolean]>([
  ['a time', (order) => Object.assign(first(order), at('2027-04-01')), ({ head }) => (head.remark = '老客户'), false],
  ['a round less', ({ rounds }) => rounds.shift(), ({ head }) => (head.remark = '老客户'), false],
  ['rounds exchanged', (order) => moveRound(order, 2, 0), ({ head }) => (head.remark = '老客户'), false],
  [
    'a time that a colleague has changed, too',
    (order) => Object.assign(first(order), at('2027-04-01')),
    (order) => Object.assign(first(order), at('2027-05-01')),
    true,
  ],
])('what the user does to another package stays, unless the former has changed: %s', async (_, own, theirs, isHeld) => {
  const stored = await loadOrder(addGrowthOrder(openStudio()).id)
  if (!stored.ok) throw new Error('no order')
  const was = stored.data
  for (const [place, { spots }] of was.rounds.entries()) Object.assign(spots[0]!, at(`2027-01-0${place + 1}`))
  const [mine, now] = [copyOf(was), copyOf(was)]
  takePackage(mine, 77, offer)
  own(mine)
  theirs(now)
  const taken = await takeInOrder(was, mine, saved(now, was))
  const times = (order: Order) => linesOf(order, 'spots').map(({ id, booking }) => [id, booking.day])
  expect(times(taken!.mine)).toEqual(times(isHeld ? now : mine))
  expect(taken!.isHeld).toBe(isHeld)
})

test.each(['was', 'now'])(
  'nobody is asked about a shooting of which one look alone has told how far it is: %s',
  async (untold) => {
    const stored = await loadOrder(addGrowthOrder(openStudio()).id)
    if (!stored.ok) throw new Error('no order')
    const [was, now] = [copyOf(stored.data), copyOf(stored.data)]
    for (const spot of linesOf(untold === 'was' ? was : now, 'spots')) delete spot.shooting
    const box = vi.spyOn(ElMessageBox, 'confirm').mockReset()
    box.mockResolvedValue({ action: 'confirm' } as never)
    for (const own of ['a round less', 'package']) {
      const mine = copyOf(was)
      deeds[own]!.does(mine)
      const taken = await takeInOrder(was, mine, now)
      expect(deeds[own]!.about(taken!.mine)).toEqual(deeds[own]!.about(mine))
    }
    expect(box.mock.calls).toEqual([])
  },
)
