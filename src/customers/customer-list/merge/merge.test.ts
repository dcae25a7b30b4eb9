import { expect, test } from 'vitest'
import type { Customer } from '../../customer'
import { completed, lossBy } from './merge'

const customer = (fields: Partial<Customer>) => ({ customerId: 1, secondStatus: 2, ...fields }) as Customer

test('the main record gets what it lacks, also where the service leaves empty fields out', () => {
  const main = customer({ name: '周雅', wechatNumber: '' })
  const other = customer({ customerId: 2, name: '小雅', wechatNumber: 'zhouya', spousePhone: '13900001111' })
  const whole = { customerId: 1, name: '周雅', wechatNumber: 'zhouya', spousePhone: '13900001111' }
  expect(completed(main, [main, other])).toMatchObject(whole)
})

test.each<[Partial<Customer>, string | undefined]>([
  [{}, undefined],
  [{ secondStatus: 8, secondStatusName: '已预约' }, '已预约'],
  [{ secondStatus: 3, secondStatusName: '邀约中' }, undefined],
  [{ spousePhone: '139****1111' }, '完整的电话'],
  [{ promoterPhone: '138****0000' }, undefined],
])('a merge that would bring %j is held back: %s', (brought, why) => {
  const main = customer({ promoterPhone: '138****0000' })
  const reason = lossBy(main, { ...main, ...brought })
  if (why) expect(reason).toContain(why)
  else expect(reason).toBeUndefined()
})
