import type { Studio } from '../../kernel/records'

export function seedHome({ collection }: Studio) {
  collection('workloads').insert({
    storeId: 1,
    customers: { FOLLOW: 18, ALLOT: 5, AUDIT: 2, RESERVED: 7, ARRIVAL: 4, ORDER: 63 },
    today: { newNum: 9, reservedNum: 6, arrivalNum: 4, orderNum: 3, photoNum: 6, selectNum: 3 },
  })
  collection('workloads').insert({
    storeId: 2,
    customers: { FOLLOW: 11, ALLOT: 0, AUDIT: 1, RESERVED: 3, ARRIVAL: 2, ORDER: 41 },
    today: { newNum: 5, reservedNum: 3, arrivalNum: 2, orderNum: 1, photoNum: 2, selectNum: 4 },
  })
}
