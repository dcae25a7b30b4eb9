import { test } from 'vitest'
import { strikeImports } from './rig'

const [record, admission, start, form, sync, counts] = [
  'saveUploadRecord',
  'getStoreImportingCount',
  'updateImgUploadRecord',
  'importPhotos',
  'newImportImgsSync',
  'getImportProcess',
]

test('the import window loses and doubles nothing, whatever dies and whenever', { timeout: 480_000 }, () =>
  strikeImports('window', [
    [
      ['browser', record, 'answered'],
      ['connection', record, 0],
      ['host', admission, 0],
      ['servers', admission, 'answered'],
      ['browser', start, 'answered'],
      ['connection', form, 0.5],
      ['servers', form, 'storing', 5],
      ['browser', form, 'answered', 10],
      ['host', form, 0.5, 20],
      ['importWindow', form, 0.9, 30],
      ['connection', form, 'answered', 60],
      ['browser', sync, 0],
      ['servers', counts, 0],
      ['servers', sync, 'storing'],
      ['host', counts, 'answered'],
    ],
    [
      ['servers', start, 'answered'],
      ['browser', form, 'storing', 60],
      ['connection', sync, 0.5],
      ['host', sync, 'answered'],
      ['importWindow', counts, 0],
    ],
  ]),
)
