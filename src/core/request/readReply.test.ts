import { expect, test } from 'vitest'
import { readReply } from './readReply'

test('a reply has the numbers, texts and lists that its names promise', () => {
  const reply = {
    data: {
      totalElements: '2',
      content: null,
      storeIds: ['1', '2'],
      clerkIds: '3',
      labelList: null,
      children: null,
      rows: [
        { id: '5', orderNum: '20260102030405', auditStatus: '1', isFollow: '0', arrears: '-12.50', customerName: '12' },
        { id: 6, selectStatus: '1', seryId: 7, status: null, versionNum: '2.10' },
      ],
    },
  }
  readReply(reply, ['seryId'])
  expect(reply.data).toEqual({
    totalElements: 2,
    content: [],
    storeIds: [1, 2],
    clerkIds: '3',
    labelList: [],
    children: null,
    rows: [
      { id: 5, orderNum: '20260102030405', auditStatus: 1, isFollow: 0, arrears: -12.5, customerName: '12' },
      { id: 6, selectStatus: '1', seryId: '7', status: null, versionNum: '2.10' },
    ],
  })
})
