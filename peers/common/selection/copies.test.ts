import { expect, test } from 'vitest'
import { fixedProducts } from '../../../facts/codes'
import { stageStates } from '../../../facts/orders'
import { photoStages } from '../../../facts/photos'
import { appointmentTypes } from '../../../facts/schedule'
import { askStudio } from '../../../test/askStudio'
import { addRunningSelection } from '../../../test/settling'
import { roundOf } from '../orders/records'
import { addCopies, isPicked, emptyProduct, pick, pickFigures, putAside, unpick } from './copies'

const { ruDi: files, ruCe: album } = fixedProducts

function open() {
  const { records, ask } = askStudio()
  const { key, products, photos } = addRunningSelection(records)
  for (const detailId of [files, products[0]!.id]) emptyProduct(records, key, detailId)
  return { records, ask, key, photos, product: products[0]!.id }
}

test('what was selected from rejected photos is not where the next selection begins', async () => {
  const { records, ask, key, photos } = open()
  pick(records, album, photos)
  const manager = records.collection('clerks').where({ storeId: 1 })[0]!
  expect(await ask(manager.id, 'post /erpApi/sorvane/erpOrder/rephotograph', key)).toMatchObject({ code: 1 })
  expect(addCopies(records, key, photoStages.beginner).photos.some(isPicked)).toBe(false)
})

type Span = [from: number, to: number]
test.each<[string, { ruDi: number | ''; ruCe: number; refinedNum: number }, Record<'files' | 'album', Span>, number]>([
  ['all within', { ruDi: 10, ruCe: 10, refinedNum: 10 }, { files: [0, 10], album: [0, 10] }, 0],
  ['files', { ruDi: 8, ruCe: 10, refinedNum: 10 }, { files: [0, 11], album: [0, 10] }, 3],
  ['the album', { ruDi: 12, ruCe: 8, refinedNum: 12 }, { files: [0, 12], album: [0, 11] }, 3],
  ['retouched', { ruDi: 12, ruCe: 12, refinedNum: 8 }, { files: [0, 12], album: [0, 11] }, 3],
  ['the same photos in all three ways', { ruDi: 8, ruCe: 8, refinedNum: 8 }, { files: [0, 11], album: [0, 11] }, 3],
  ['other photos in two ways', { ruDi: 4, ruCe: 4, refinedNum: 12 }, { files: [0, 6], album: [6, 12] }, 4],
  ['all files are included', { ruDi: -1, ruCe: 2, refinedNum: 2 }, { files: [0, 12], album: [0, 3] }, 1],
  ['no files are', { ruDi: '', ruCe: 2, refinedNum: 2 }, { files: [0, 3], album: [0, 0] }, 3],
])('%s: what is beyond the package counts as added, each photo once', (_, included, spans, added) => {
  const { records, key, photos } = open()
  records.collection('rounds').patch(roundOf(records, key)!.id, included)
  pick(records, files, photos.slice(...spans.files))
  pick(records, album, photos.slice(...spans.album))
  expect(pickFigures(records, key).addPickCount).toBe(added)
})

test.each<[string, (studio: ReturnType<typeof open>) => void]>([
  ['taken out', ({ records, product, photos }) => unpick(records, product, photos)],
  ['deleted', ({ records, photos }) => putAside(records, photos.slice(0, 2))],
])('a finished selection is open again once its last photo is %s', (_, change) => {
  const studio = open()
  const { records, key, photos, product } = studio
  pick(records, product, photos.slice(0, 2))
  const { id, stages } = roundOf(records, key)!
  const select = { ...stages.select, status: stageStates.done, finished: '2026-01-05 10:00:00' }
  records.collection('rounds').patch(id, { stages: { ...stages, select } })
  const visit = records.collection('appointments').where({ ...key, type: appointmentTypes.select })[0]!
  records.collection('appointments').patch(visit.id, { status: stageStates.done })
  unpick(records, files, photos)
  expect(roundOf(records, key)!.stages.select.status).toBe(stageStates.done)
  change(studio)
  expect(roundOf(records, key)!.stages.select).toMatchObject({ status: stageStates.running, finished: '' })
  expect(records.collection('appointments').find(visit.id)!.status).toBe(stageStates.waiting)
})
