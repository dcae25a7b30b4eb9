import { expect, test } from 'vitest'
import { storedUser } from '@/common/session'
import { dialog, press, settled } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { asPicture, pictureOf, withFolders, type ListedPicture } from './photo'
import PhotoSourceDialog from './PhotoSourceDialog.vue'
import { layOut } from './wallLayout'

test.each([
  [{ offlineThumbnail2: 'http://nas/婚 #1%.jpg' }, 'http://nas/%E5%A9%9A%20%231%25.jpg?timestamp=7'],
  [{ offlineThumbnail2: 'http://nas/%E5%A9%9A%20%231.jpg' }, 'http://nas/%E5%A9%9A%20%231.jpg?timestamp=7'],
  [{ offlineThumbnail2: 'http://nas/img?id=3&size=2' }, 'http://nas/img?id=3&size=2&timestamp=7'],
  [{ offlineThumbnail2: '', thumbnailUrl2: '/cloud/a%20b.jpg' }, '/cloud/a%20b.jpg'],
  [{}, ''],
])('the address of %o is encoded once', (fields, address) => {
  openStudio()
  expect(pictureOf({ ...asPicture(fields as ListedPicture), stamp: 7 }, 'small')).toBe(address)
})

test('a photo without a name is listed among the others, and one under review has the small picture before the full', () => {
  openStudio()
  const listed = { imgName: null, offlineImg: 'http://nas/1.jpg', thumbnailUrl2: '/cloud/1.jpg' } as ListedPicture
  const [photo] = withFolders([asPicture(listed), asPicture({ ...listed, imgName: 'IMG_1.jpg' })])
  expect([photo!.name, pictureOf(photo!, 'small')]).toEqual(['', 'http://nas/1.jpg'])
  expect(pictureOf({ ...photo!, isReviewed: true }, 'small')).toBe('/cloud/1.jpg')
})

test("a store without an image server sees the cloud's pictures, also where the service names the others", () => {
  const { user } = openStudio()
  const photo = asPicture({ offlineThumbnail: 'http://nas/1.jpg', thumbnailUrl: '/cloud/1.jpg' } as ListedPicture)
  expect(pictureOf(photo, 'large')).toBe('http://nas/1.jpg')
  storedUser.set({ ...user, imgServer: '' })
  expect(pictureOf(photo, 'large')).toBe('/cloud/1.jpg')
})

test('a row is as high as its longest tile, and a rectangle takes what it covers, not what it touches', () => {
  const wall = layOut([1, 3, 1, 1, 1], 248, 110)
  expect(wall.boxOf(2)).toEqual({ left: 0, top: 190, right: 118, bottom: 328 })
  expect(wall.between(200, 210)).toEqual([2, 4])
  expect(wall.within(wall.boxOf(3))).toEqual([3])
  expect(wall.within({ left: 118, top: 0, right: 131, bottom: 191 })).toEqual([1, 3])
  expect(layOut([], 248, 110).between(0, 600)).toEqual([0, 0])
})

test("the store's default source doesn't replace a choice made before it came", async () => {
  const release = openStudio().hold('getSettingInfo')
  const answers: unknown[] = []
  const onAnswer = (source: unknown) => answers.push(source)
  const props = { counts: { beginNotSyncCount: 3 }, sync: async () => false, onAnswer }
  await openScreen(PhotoSourceDialog, { props })
  expect(dialog()!.textContent).toContain('（3张照片未同步）')
  dialog()!.querySelector('input')!.click()
  await release()
  await settled()
  await press('进入选片')
  expect(answers).toEqual([0])
})
