import { expect, test } from 'vitest'
import { mergeChanges } from './mergeChanges'

const order = {
  remark: '',
  package: { id: 1, packageName: '百天', price: 5000 },
  rounds: [
    { id: 11, day: '', products: [{ id: 21, productName: '相册', remark: '' }] },
    { id: 12, day: '', products: [] },
  ],
}
const [first, second] = order.rounds as [(typeof order.rounds)[0], (typeof order.rounds)[0]]
const anotherPackage = {
  ...order,
  package: { id: 2, packageName: '周岁', price: 8000 },
  rounds: [{ day: '', products: [{ productName: '摆台', remark: '' }] }],
}
const booked = { ...order, rounds: [{ ...first, day: '2026-12-01' }, second] }
const withRemark = { ...order, rounds: [{ ...first, products: [{ ...first.products[0]!, remark: '加急' }] }, second] }
const hangsOnPackage = { together: { package: ['rounds'] } }

const shares = {
  earners: [
    { clerkId: 1, name: '甲', rate: 60 },
    { clerkId: 2, name: '乙', rate: 40 },
  ],
}
const [main, helper] = shares.earners as [{ clerkId: number; name: string; rate: number }, { rate: number }]

const slots = { slots: [{ id: 1, time: '09:00-10:00', places: 1 }] }
const shooting = { storeId: 1, booking: { day: '12-01', start: '09:00' }, studioId: 5, remark: '' }
const inStore = { together: { storeId: ['booking', 'studioId'] } }
const rules = { kind: 'channel', rules: [{ id: 1, staff: ['甲'] }], isOn: 1 }

/** Two people change `was` at once: nothing of the one may be mixed into the other's. */
test.each<[string, object, object, object, object?]>([
  ['another package, and its old shooting booked', order, anotherPackage, booked, hangsOnPackage],
  ['another package, and a remark on an old product', order, anotherPackage, withRemark, hangsOnPackage],
  [
    'a product left out for a lower price, and a remark on it',
    order,
    { ...order, package: { ...order.package, price: 4000 }, rounds: [{ ...first, products: [] }, second] },
    withRemark,
    hangsOnPackage,
  ],
  [
    'all for one person, and less for the other',
    shares,
    { earners: [{ ...main, rate: 100 }] },
    { earners: [main, { ...helper, rate: 35 }] },
    { idOf: ({ clerkId }: { clerkId?: unknown }) => clerkId },
  ],
  [
    'a day cut anew, and more places in an old slot',
    slots,
    { slots: [{ time: '09:00-11:00', places: 1 }] },
    { slots: [{ ...slots.slots[0], places: 3 }] },
  ],
  [
    'a day cut anew by both',
    slots,
    { slots: [{ time: '09:00-11:00', places: 1 }] },
    { slots: [{ id: 2, time: '08:00-10:00', places: 1 }] },
  ],
  [
    'another store, and a time in the first',
    shooting,
    { ...shooting, storeId: 2, studioId: '' },
    { ...shooting, studioId: 6 },
    inStore,
  ],
  [
    'another kind of rules, and a rule of the old kind',
    rules,
    { ...rules, kind: 'staff', rules: [] },
    { ...rules, rules: [{ id: 1, staff: ['乙'] }] },
    { together: { kind: ['rules'] } },
  ],
])('one of them wins: %s', (_, was, one, other, options) => {
  for (const [mine, theirs] of [
    [one, other],
    [other, one],
  ] as const) {
    const { merged, changes } = mergeChanges(was, mine, theirs, options)
    expect(merged).toEqual(mine)
    expect(changes.filter(({ isClash }) => isClash)).toHaveLength(1)
    expect(mergeChanges(was, mine, theirs, { ...options, prefersTheirs: true }).merged).toEqual(theirs)
  }
})

test.each<[string, object, object, object, object, object?]>([
  [
    'a price and a booking',
    order,
    { ...order, package: { ...order.package, price: 4800 } },
    booked,
    { ...booked, package: { ...order.package, price: 4800 } },
    hangsOnPackage,
  ],
  [
    'another package and a remark on the order',
    order,
    anotherPackage,
    { ...order, remark: '老客户' },
    { ...anotherPackage, remark: '老客户' },
    hangsOnPackage,
  ],
  [
    'a time and a studio in the same store',
    shooting,
    { ...shooting, booking: { day: '12-02', start: '10:00' } },
    { ...shooting, studioId: 6 },
    { ...shooting, booking: { day: '12-02', start: '10:00' }, studioId: 6 },
    inStore,
  ],
  [
    'another store and a remark',
    shooting,
    { ...shooting, storeId: 2, studioId: '' },
    { ...shooting, remark: '带宠物' },
    { ...shooting, storeId: 2, studioId: '', remark: '带宠物' },
    inStore,
  ],
])('both stay: %s', (_, was, one, other, both, options) => {
  for (const [mine, theirs] of [
    [one, other],
    [other, one],
  ] as const) {
    const { merged, changes } = mergeChanges(was, mine, theirs, options)
    expect(merged).toEqual(both)
    expect(changes.some(({ isClash }) => isClash)).toBe(false)
  }
})
