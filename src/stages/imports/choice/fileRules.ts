import type { ImportFile, ImportStage } from '@/common/imports/imports'

/** Who sends the files: this window in one form, the import window, or this window to cloud storage. */
export type ImportWay = 'direct' | 'window' | 'cloud'

/** A file as the user picked or dropped it. */
export interface PickedFile {
  file: File
  /** Begins with the name of the chosen folder; empty when the file was chosen by itself. */
  relativePath: string
}

/** A file of an import. */
export interface ChosenFile extends PickedFile {
  /** Its own, numbered where another file of its folder bears it too. */
  name: string
  /** Its path as it was picked, by which a later choice is known for the same. */
  chosenAs: string
}

interface FileRule {
  /** Extensions of the raw files that are taken beside JPEG and PNG. */
  raw?: string[]
  archives?: true
  /** What is said of any other file. */
  otherKind: string
}

const raw = ['CR2', 'CR3', 'ARW', 'NEF', 'RAW']
const pictures = { otherKind: '上传图片只能是 JPEG或PNG 格式!' }
const finished: Record<ImportWay, FileRule> = {
  direct: { archives: true, otherKind: '上传图片只能是 JPEG或PNG 格式或zip压缩包!' },
  window: pictures,
  cloud: { otherKind: '上传图片只能是 JPEG或PNG 格式' },
}

export const fileRules: Record<ImportStage, Record<ImportWay, FileRule>> = {
  takePhotos: {
    direct: { raw, otherKind: '上传图片只能是 JPEG、PNG、CR2、CR3、ARW格式、NEF格式!' },
    window: { raw, otherKind: '上传图片只能是 JPEG、PNG、CR2、CR3、ARW、RAW格式、NEF格式!' },
    cloud: { raw: ['CR2', 'CR3', 'ARW'], otherKind: '上传图片只能是 JPEG、PNG、CR2、CR3、ARW格式!' },
  },
  retouching: { direct: pictures, window: pictures, cloud: pictures },
  exquisiteRepair: finished,
  design: finished,
}

const largestArchive = 4 * 1024 ** 3
const cloudLimit = 20 * 1024 ** 2

/** Whether a stage imports whole folders, and archives of them. */
export const takesFolders = (stage: ImportStage) => stage === 'exquisiteRepair' || stage === 'design'

export const isPicture = ({ type }: { type: string }) => type === 'image/jpeg' || type === 'image/png'
export const isArchive = ({ name }: { name: string }) => /zip$/i.test(name)
const extensionOf = (name: string) => /\.[^.]*$/.exec(name)?.[0] ?? ''
const isRaw = ({ name, type }: File, kinds: string[] = []) =>
  kinds.some((kind) => extensionOf(name).toUpperCase() === `.${kind}` || type === `image/${kind}`)

/** What systems leave in folders by themselves. "._IMG_1.jpg" only looks like a photo. */
const isLitter = ({ name }: File) => /^(\._.*|\.DS_Store|Thumbs\.db|desktop\.ini)$/i.test(name)

/** Why files of a choice are left out. */
export interface Refusal {
  title: string
  text: string
}

export const someOf = (files: { name: string }[]) =>
  files
    .slice(0, 3)
    .map(({ name }) => name)
    .join('、') + (files.length > 3 ? ` 等${files.length}个文件` : '')

const byPath = new Intl.Collator('zh-CN', { numeric: true })

/** What a stage takes of a choice of photos, the folders in the order in which the user sees them. */
export function sortOut(stage: ImportStage, way: ImportWay, picked: PickedFile[]) {
  const rule = fileRules[stage][way]
  const refused = { kind: [] as File[], archive: [] as File[], size: [] as File[] }
  function faultOf(file: File) {
    if (rule.archives && isArchive(file)) return file.size > largestArchive ? 'archive' : undefined
    if (!isPicture(file) && !isRaw(file, rule.raw)) return 'kind'
    return way === 'cloud' && file.size >= cloudLimit ? 'size' : undefined
  }
  const taken = picked.filter(({ file }) => {
    if (isLitter(file)) return false
    const fault = faultOf(file)
    if (fault) refused[fault].push(file)
    return !fault
  })

  const refusals: Refusal[] = refused.archive.map(({ name }) => ({
    title: '上传压缩包大小不能超过 4GB',
    text: `名称${name}的压缩包大小超过了 4GB`,
  }))
  if (refused.size.length)
    refusals.push({
      title: '上传图片大小不能超过 20MB',
      text: `有${refused.size.length}张图片大小超过了 20MB：${someOf(refused.size)}`,
    })
  if (refused.kind.length) refusals.push({ title: rule.otherKind, text: `未导入：${someOf(refused.kind)}` })
  return {
    files: named(taken.toSorted((one, other) => byPath.compare(one.relativePath, other.relativePath))),
    refusals,
  }
}

const folderOf = ({ relativePath }: PickedFile) => relativePath.slice(0, relativePath.lastIndexOf('/') + 1)
export const pathOf = ({ relativePath, name }: Pick<ChosenFile, 'relativePath' | 'name'>) => relativePath || name

/** The name, or the first numbered one that isn't taken: "IMG_1.jpg", "IMG_1(2).jpg". */
function freeName(name: string, isTaken: (name: string) => boolean) {
  const extension = extensionOf(name)
  let free = name
  for (let number = 2; isTaken(free); number++)
    free = `${name.slice(0, name.length - extension.length)}(${number})${extension}`
  return free
}

/**
 * What the files are sent as. Servers that know no folders keep one file of a name: equal names of several folders are
 * numbered, and all others are the files' own.
 */
export function sentNames(files: { name: string }[]) {
  const given = new Set(files.map(({ name }) => name.toLowerCase()))
  const used = new Set<string>()
  return files.map(({ name: own }) => {
    const name = freeName(own, (one) => used.has(one.toLowerCase()) || (one !== own && given.has(one.toLowerCase())))
    used.add(name.toLowerCase())
    return name
  })
}

/** A file as it is written down and handed over. `path` is that on the disk, where the import window reads it. */
export function describe({ file, name, relativePath, chosenAs }: ChosenFile, path: string, time: number) {
  const { type, size, lastModified } = file
  return { path, type, size, lastModified, time, name, webkitRelativePath: relativePath, chosenAs } satisfies ImportFile
}

/**
 * Numbers equal names of one folder, as files that were chosen by themselves may have: "IMG_1.jpg", "IMG_1(2).jpg". The
 * same files get the same names in whatever order they were chosen, so that an import that is repeated doubles nothing.
 */
export function named(picked: PickedFile[]): ChosenFile[] {
  const placeOf = (one: PickedFile, name: string) => (folderOf(one) + name).toLowerCase()
  const given = new Set(picked.map((one) => placeOf(one, one.file.name)))
  const used = new Set<string>()
  const names = new Map<PickedFile, string>()
  const oldestFirst = picked.toSorted(
    (one, other) =>
      one.file.lastModified - other.file.lastModified ||
      one.file.size - other.file.size ||
      one.relativePath.localeCompare(other.relativePath),
  )
  for (const one of oldestFirst) {
    const own = one.file.name
    const name = freeName(
      own,
      (free) => used.has(placeOf(one, free)) || (free !== own && given.has(placeOf(one, free))),
    )
    used.add(placeOf(one, name))
    names.set(one, name)
  }
  return picked.map((one) => {
    const { file, relativePath } = one
    const name = names.get(one)!
    return { file, name, relativePath: relativePath && folderOf(one) + name, chosenAs: relativePath || file.name }
  })
}

/** Whether the file is still on the disk as it was chosen. Sending one that isn't looks like a broken network. */
export const isReadable = (file: File) =>
  // a file that was gone before it was looked at has no size, and only reading all of it fails
  (file.size ? file.slice(0, 1) : file).arrayBuffer().then(
    () => true,
    () => false,
  )

export const unreadableText = (name: string) => `文件 ${name} 无法读取，可能已被移动、修改，或存储卡已拔出`
