import { expect, test } from 'vitest'
import { addDemoPhotos, demoRounds } from '@test/imageServer'
import { button, doubleClick } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import NamesakesDialog from './NamesakesDialog.vue'

test('a double click answers for the photo that was looked at, not for the next one', async () => {
  const { records, sent } = openStudio({ beyond: ['picture/getNamesakes data(*)', 'picture/settleNamesakes'] })
  const { orderId, growNum } = demoRounds(records).withRawFiles
  const place = { orderId, growNum, status: 0 }
  for (const isUnclear of [false, true])
    addDemoPhotos(records, place, place.status, 2, (index) => ({
      imgName: `${index}.jpg`,
      cameAs: `${index}.jpg`,
      digest: `${index} ${isUnclear}`,
      uploadRecordId: Number(isUnclear),
      isUnclear,
    }))
  await openScreen(NamesakesDialog, { props: { place, customerName: '' } })
  await doubleClick(() => button('覆盖已有的照片'))
  expect(sent('settleNamesakes')).toHaveLength(1)
})
