import { expect, onTestFinished, test, vi } from 'vitest'
import { cellsOf, press, pressInBox, settled } from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen } from '@test/screen'
import FolderUpload from './FolderUpload.vue'

const fileAt = (path: string, type = 'image/jpeg') =>
  Object.defineProperty(new File([path], path.split('/').at(-1)!, { type }), 'webkitRelativePath', { value: path })

async function choose(...files: File[]) {
  const input = document.querySelector<HTMLInputElement>('[webkitdirectory]')!
  Object.defineProperty(input, 'files', { value: files, configurable: true })
  input.dispatchEvent(new Event('change'))
  await settled()
}
const percentage = () => document.querySelector('[role=progressbar]')!.getAttribute('aria-valuenow')

test('each folder becomes a case; what cannot be taken is named and can be tried again', async () => {
  encodePictures()
  const { records, refuse } = await openScreen(FolderUpload)
  const allow = refuse(/cloudStorage/, '空间已满')
  await choose(fileAt('照片/小满/2.jpg'))
  expect(cellsOf('小满').状态).toContain('1张上传失败：2.jpg（空间已满）')
  allow()
  await choose(
    fileAt('照片/小满/1.png', 'image/png'),
    fileAt('照片/朵朵/1.jpg'),
    fileAt('照片/朵朵/broken.jpg'),
    fileAt('照片/封面.jpg'),
    fileAt('照片/小满/原片/3.jpg'),
    fileAt('照片/小满/说明.txt', 'text/plain'),
  )
  expect(document.body.textContent).toContain('3个文件不在第一层文件夹内，或不是图片，没有上传')
  expect(cellsOf('朵朵')).toMatchObject({ 图片: '1/2', 状态: expect.stringContaining('1张上传失败：broken.jpg') })
  await press('重试', [...document.querySelectorAll('.grid-row')][0])
  expect(cellsOf('小满')).toMatchObject({ 图片: '2/2', 状态: '上传成功', 大小: expect.stringMatching(/Mb$/) })
  const pictures = records
    .collection('showcaseCases')
    .where({ caseName: '小满' })
    .map(({ pictureUrls }) => pictureUrls)
  expect(pictures).toEqual([[expect.stringMatching(/1\.png$/), expect.stringMatching(/2\.jpg$/)]])
})

test('the pictures of a folder lie in the order of their names, however late the first is', async () => {
  encodePictures()
  const { records, hold, refuse } = await openScreen(FolderUpload)
  const release = hold('cloud/getSignedUrl')
  await choose(...[3, 1, 10, 2].map((name) => fileAt(`照片/小满/${name}.jpg`)))
  await release()
  const namesIn = (caseName: string) =>
    records
      .collection('showcaseCases')
      .where({ caseName })[0]!
      .pictureUrls.map((url) => url.split('-').at(-1))
  expect(namesIn('小满')).toEqual(['1.jpg', '2.jpg', '3.jpg', '10.jpg'])
  const allow = refuse('cloud/getSignedUrl', '云空间已到期')
  const files = [fileAt('照片/朵朵/2.jpg'), fileAt('照片/朵朵/1.jpg')]
  await choose(...files)
  expect(cellsOf('朵朵').状态).toContain('2张上传失败：1.jpg、2.jpg（云空间已到期）')
  allow()
  await choose(...files)
  expect(namesIn('朵朵')).toEqual(['1.jpg', '2.jpg'])
})

/** Gives a function that lets the time of so many pauses between two tries pass. */
function fakePauses() {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true, advanceTimeDelta: 20 })
  onTestFinished(() => void vi.useRealTimers())
  return async (count: number) => {
    for (let passed = 0; passed < count; passed++) {
      await vi.advanceTimersByTimeAsync(3000)
      await settled()
    }
  }
}

test('a network that fails only holds it up, and nothing arrives twice', async () => {
  const pass = fakePauses()
  encodePictures()
  const { records, loseAnswer, cutOff } = await openScreen(FolderUpload)
  loseAnswer(/cloudStorage/)
  const repair = cutOff('cloud/getSignedUrl')
  await choose(fileAt('照片/小满/1.jpg'), fileAt('照片/小满/2.jpg'), fileAt('照片/朵朵/1.jpg'))
  expect(document.body.textContent).toContain('网络中断，恢复后自动继续上传')
  expect(percentage()).toBe('0')
  await pass(20)
  repair()
  await pass(2)
  expect([cellsOf('小满').状态, cellsOf('朵朵').状态, percentage()]).toEqual(['上传成功', '上传成功', '100'])
  const count = (caseName: string) =>
    records
      .collection('showcaseCases')
      .where({ caseName })
      .map(({ pictureUrls }) => pictureUrls.length)
  expect([count('小满'), count('朵朵')]).toEqual([[2], [1]])
})

test('a storage that is away for a minute is waited for; a picture that it never takes keeps no other waiting', async () => {
  const pass = fakePauses()
  encodePictures()
  const { answer } = await openScreen(FolderUpload)
  let isAway = true
  answer(/cloudStorage/, ({ data }) => {
    if (isAway || (data.file as File).name === '2.jpg') throw new TypeError('fetch failed')
    return undefined
  })
  await choose(...[1, 2, 3].map((name) => fileAt(`照片/小满/${name}.jpg`)))
  await pass(20)
  isAway = false
  await pass(40)
  expect(cellsOf('小满')).toMatchObject({
    图片: '2/3',
    状态: expect.stringContaining('1张上传失败：2.jpg（云存储没有接收）'),
  })
  expect(document.body.textContent).not.toContain('网络中断')
})

test('a case of the same name from long ago stays as it is', async () => {
  encodePictures()
  const { records } = await openScreen(FolderUpload)
  const cases = records.collection('showcaseCases')
  const old = cases.where({ storeId: 1 }).at(-1)!
  await choose(fileAt(`照片/${old.caseName}/1.jpg`))
  expect(cellsOf(old.caseName).状态).toBe('上传成功')
  expect(cases.where({ caseName: old.caseName })).toHaveLength(2)
  expect(cases.find(old.id)).toEqual(old)
})

test('a folder that is chosen again sends what is missing, and nothing twice', async () => {
  encodePictures()
  const { records, refuse } = await openScreen(FolderUpload)
  const [first, second] = [fileAt('照片/小满/1.jpg'), fileAt('照片/小满/2.jpg')]
  await choose(first)
  const allow = refuse(/cloudStorage/, '空间已满')
  await choose(second)
  allow()
  await choose(first, second)
  await pressInBox('取消')
  expect(cellsOf('小满')).toMatchObject({ 图片: '2/2', 状态: '上传成功' })
  expect(records.collection('showcaseCases').where({ caseName: '小满' })[0]!.pictureUrls).toHaveLength(2)
})
