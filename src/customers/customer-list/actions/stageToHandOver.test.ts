import { expect, test } from 'vitest'
import { firstStatus, stages, type CustomerRow } from '../../customer'
import { stageToHandOver } from './stageToHandOver'

const { purify, invite, store } = stages.codes
const givenBack = { secondStatusName: '邀约中', clerkName: '林悦' }

test.each<[what: string, rows: Partial<CustomerRow>[], tab: string, expected: number | string]>([
  ['given back by the store', [givenBack], firstStatus.follow, invite],
  ['given back, by the number', [{ customerStatus: invite, clerkName: '林悦' }], firstStatus.all, invite],
  ['waiting for a salesman', [{ secondStatusName: '待分配门市', netSalesName: '陈晨' }], firstStatus.allot, store],
  ['waiting, nobody says for whom', [{ secondStatusName: '待分配', netSalesName: '陈晨' }], firstStatus.allot, '类型'],
  ['new', [{}], firstStatus.allot, purify],
  ['of whom only their staff are known', [{ netSalesName: '陈晨' }], firstStatus.follow, invite],
  ['expected in the store', [{}], firstStatus.reserved, store],
  ['of several stages', [givenBack, { secondStatusName: '门市跟进中' }], firstStatus.all, '分开'],
  ['of several stages, the furthest first', [{ clerkName: '林悦' }, givenBack], firstStatus.all, '分开'],
])('customers %s', (_, rows, firstStatusCode, expected) => {
  const listed = rows.map((row, customerId) => ({ customerId, ...row }))
  const stage = stageToHandOver(listed, { firstStatusCode, allotType: '', customerStatus: '' }, purify)
  if (typeof expected === 'string') expect(stage).toContain(expected)
  else expect(stage).toBe(expected)
})
