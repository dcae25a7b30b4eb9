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
      ['browser', policy, 0],
      ['connection', upload, 0.5, 2],
      ['servers', upload, 'storing', 10],
      ['host', upload, 0.5, 20],
      ['browser', upload, 'answered', 60],
      ['servers', addresses, 'storing'],
      ['browser', result, 0],
      ['connection', log, 'answered'],
    ],
    [
      ['connection', record, 'answered'],
      ['servers', policy, 'answered', 30],
      ['connection', upload, 'answered', 20],
      ['browser', addresses, 0],
      ['host', addresses, 'answered'],
      ['servers', result, 'answered'],
      ['browser', log, 'answered'],
    ],
    [
      ['servers', upload, 0.9, 60],
      ['connection', addresses, 'answered'],
      ['browser', result, 'answered'],
      ['host', log, 0],
    ],
  ]),
)
