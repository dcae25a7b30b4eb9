import { expect, test } from 'vitest'
import { named, sortOut, type PickedFile } from './fileRules'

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
    ['有1张图片大小超过了 20MB', '未导入：b.nef、notes.txt、fits.zip 等4个文件'],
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

test('equal names are numbered alike in any order, and never with a name that another file has', () => {
  const files = [
    picked('卡/乙/1.jpg', { lastModified: 2 }),
    picked('卡/甲/1.jpg'),
    picked('卡/甲/1(2).jpg', { lastModified: 3 }),
  ]
  const paths = ['卡/乙/1(3).jpg', '卡/甲/1.jpg', '卡/甲/1(2).jpg']
  const pathsOf = (...how: Parameters<typeof sortOut>) => sortOut(...how).files.map(({ relativePath }) => relativePath)
  expect(pathsOf('takePhotos', 'direct', files)).toEqual(paths)
  expect(pathsOf('takePhotos', 'direct', files.toReversed())).toEqual(paths.toReversed())
  expect(pathsOf('design', 'direct', files)[0]).toBe('卡/乙/1.jpg')
  expect(pathsOf('exquisiteRepair', 'cloud', files)).toEqual(paths)
  expect(named([picked('1.jpg')], { beside: ['1.JPG', '1(2).jpg'] })[0]!.name).toBe('1(3).jpg')
})
