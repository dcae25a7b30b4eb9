import { expect, test } from 'vitest'
import { parseBody, readReply } from './readReply'

test('the named fields of a reply have their form at every depth, and all others stay as they came', () => {
  const reply = {
    data: {
      content: null,
      totalElements: '2',
      storeIds: ['1', '2'],
      clerkIds: '3',
      labels: null,
      children: null,
      rows: [
        { id: '5', orderNum: '20260102030405', arrears: '-12.50', price: 12, status: '' },
        { id: '1234567890123456789', arrears: '33.333333333333336' },
        { id: 6, arrears: null, price: '12.00', status: '1号' },
      ],
    },
  }
  readReply(reply, {
    id: 'number',
    storeIds: 'number',
    arrears: 'number',
    status: 'number',
    price: 'text',
    labels: 'list',
  })
  expect(reply.data).toEqual({
    content: [],
    totalElements: '2',
    storeIds: [1, 2],
    clerkIds: '3',
    labels: [],
    children: null,
    rows: [
      { id: 5, orderNum: '20260102030405', arrears: -12.5, price: '12', status: '' },
      { id: '1234567890123456789', arrears: 33.333333333333336 },
      { id: 6, arrears: null, price: '12.00', status: '1号' },
    ],
  })
})

test('a page that is sent without its empty list has one', () => {
  const reply = { data: { totalElements: 0 } }
  readReply(reply)
  expect(reply.data).toEqual({ totalElements: 0, content: [] })
})

test.each([
  [
    '{"id":1234567890123456789,"ids":[ -1234567890123456789, 12]}',
    { id: '1234567890123456789', ids: ['-1234567890123456789', 12] },
  ],
  [
    '{"note":"单号:1234567890123456789, \\"1\\"","rate":0.1234567890123456789}',
    { note: '单号:1234567890123456789, "1"', rate: 0.12345678901234568 },
  ],
  ['<html>', '<html>'],
  ['', ''],
])('the body %s keeps all digits of its ids', (body, expected) => {
  expect(parseBody(body)).toEqual(expected)
})
