import { test } from 'vitest'
import { strikeImports } from './rig'

const [record, form, proof, result, log] = [
  'saveUploadRecord',
  'img/import',
  'getImportProcess',
  'updateOrderArrange',
  'insertLog',
]

test('a direct import loses and doubles nothing, whatever dies and whenever', { timeout: 480_000 }, () =>
  strikeImports('direct', [
    [
      ['connection', record, 0],
      ['browser', record, 'answered'],
      ['host', form, 0],
      ['servers', form, 0.3],
      ['connection', form, 0.7],
      ['browser', form, 0.9999],
      ['host', result, 0],
      ['servers', form, 'storing'], // it may have stored all by then: only the log is sure to follow
      ['servers', log, 0],
    ],
    [
      ['servers', record, 'answered'],
      ['browser', form, 'storing'],
      ['connection', proof, 0],
      ['browser', result, 'answered'],
      ['host', log, 'answered'],
    ],
    [
      ['connection', form, 'answered'],
      ['browser', proof, 'answered'],
      ['servers', result, 'storing'],
      ['connection', log, 'answered'],
    ],
    [
      ['host', form, 'answered'],
      ['browser', log, 0],
    ],
  ]),
)
