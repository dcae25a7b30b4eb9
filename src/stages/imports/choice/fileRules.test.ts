import { expect, test } from 'vitest'
import { named, sentNames, sortOut, type PickedFile } from './fileRules'

const [megabyte, gigabyte] = [1024 ** 2, 1024 ** 3]

function picked(path: string, { size = 1, lastModified = 1 } = {}): PickedFile {
  const name = path.split('/').at(-1)!
  const type = name.endsWith('.jpg') ? 'image/jpeg' : ''
  return { file: { name, type, size, lastModified } as File, relativePath: name === path ? '' : path }
}

const choice = [
  ...['a.jpg', 'b.nef', 'c.CR3', 'notes.txt', '._a.jpg', 'Thumbs.db'].map((name) => picked(name)),
  picked('fits.zip', { size: 4 * gigabyte }),
  picked('huge.zip', { size: 4 * gigabyte + 1 }),
  picked('fits.jpg', { size: 20 * megabyte - 1 }),
  picked('large.jpg', { size: 20 * megabyte }),
]

test.each([
  ['takePhotos', 'direct', 'a.jpg b.nef c.CR3 fits.jpg large.jpg', ['未导入：notes.txt、fits.zip、huge.zip']],
  [
    'takePhotos',
    'cloud',
    'a.jpg c.CR3 fits.jpg',
    ['有1张图片大小超过了 20MB：large.jpg', '未导入：b.nef、notes.txt、fits.zip 等4个文件'],
  ],
  ['retouching', 'direct', 'a.jpg fits.jpg large.jpg', ['未导入：b.nef、c.CR3、notes.txt 等5个文件']],
  ['design', 'window', 'a.jpg fits.jpg large.jpg', ['未导入：b.nef、c.CR3、notes.txt 等5个文件']],
  [
    'exquisiteRepair',
    'direct',
    'a.jpg fits.zip fits.jpg large.jpg',
    ['名称huge.zip的压缩包大小超过了 4GB', '未导入：b.nef、c.CR3、notes.txt'],
  ],
] as const)('%s by the way %s takes %s, and names the rest', (stage, way, taken, told) => {
  const { files, refusals } = sortOut(stage, way, choice)
  expect(files.map(({ name }) => name).join(' ')).toBe(taken)
  expect(refusals.map(({ text }) => text)).toEqual(told)
})

test('files of a choice go by their paths, and only equal names of one place are numbered, alike in any order', () => {
  const folders = ['卷/乙/1.jpg', '卷/甲/10.jpg', '卷/甲/2.jpg'].map((path) => picked(path))
  const sorted = ['卷/甲/2.jpg', '卷/甲/10.jpg', '卷/乙/1.jpg']
  for (const files of [folders, folders.toReversed()])
    expect(sortOut('retouching', 'cloud', files).files.map(({ relativePath }) => relativePath)).toEqual(sorted)

  const loose = [picked('1.jpg', { lastModified: 2 }), picked('1.jpg'), picked('1(2).jpg', { lastModified: 3 })]
  const names = ['1(3).jpg', '1.jpg', '1(2).jpg']
  expect(named(loose).map(({ name }) => name)).toEqual(names)
  expect(named(loose.toReversed()).map(({ name }) => name)).toEqual(names.toReversed())
})

test('files go out under their own names; only equal ones of several folders are numbered', () => {
  const files = named(['甲/1.jpg', '乙/1.JPG', '乙/2.jpg', '乙/1(2).jpg'].map((path) => picked(path)))
  expect(files.map(({ name }) => name)).toEqual(['1.jpg', '1.JPG', '2.jpg', '1(2).jpg'])
  expect(sentNames(files)).toEqual(['1.jpg', '1(3).JPG', '2.jpg', '1(2).jpg'])
})
