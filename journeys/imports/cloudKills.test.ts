import { test } from 'vitest'
import { strikeImports } from './rig'

const [record, policy, upload, addresses, result, log] = [
  'saveUploadRecord',
  'getSignedUrl',
  'cloudStorage',
  'saveOrderImg',
  'updateOrderArrange',
  'insertLog',
]

test('an import to cloud storage loses and doubles nothing, whatever dies and whenever', { timeout: 480_000 }, () =>
  strikeImports('cloud', [
    [
      ['host', record, 'answered'],
      ['browser', result, 0],
      ['browser', policy, 0],
      ['connection', upload, 0.5, 2],
      ['servers', upload, 'storing', 10],
      ['host', upload, 0.5, 20],
      ['browser', upload, 'answered', 60],
      ['servers', addresses, 'storing'],
      ['connection', log, 'answered'],
    ],
    [
      ['connection', record, 'answered'],
      ['servers', result, 'answered'],
      ['servers', policy, 'answered', 30],
      ['connection', upload, 'answered', 20],
      ['browser', addresses, 0],
      ['host', addresses, 'answered'],
      ['browser', log, 'answered'],
    ],
    [
      ['browser', result, 'answered'],
      ['servers', upload, 0.9, 60],
      ['connection', addresses, 'answered'],
      ['host', log, 0],
    ],
  ]),
)
