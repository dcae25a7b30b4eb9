/** What a screen takes; a refusal names the formats and the limit in its own words. */
export interface FileRules {
  /** What the files are called: "图片", "头像图片". */
  what: string
  /** How they are counted: 张, 个. */
  unit: string
  /** As the browser names them, or endings like ".avi" where every system has another name for the type. */
  types: string[]
  /** The types as the user knows them: "JPEG或PNG". */
  formats: string
  /** A file has to be smaller than this. */
  maxMb: number
  /** Judges in place of the rules above, where a screen has its own words. */
  refusal?: (file: File) => string | undefined
  /** What is said when more files are chosen than there is room for. */
  tooMany?: (chosen: number, present: number) => string
}

export const pictureRules: FileRules = {
  what: '图片',
  unit: '张',
  types: ['image/jpeg', 'image/png'],
  formats: 'JPEG或PNG',
  maxMb: 20,
}

export const videoRules: FileRules = {
  what: '视频',
  unit: '个',
  types: ['video/mp4'],
  formats: 'mp4',
  maxMb: 1024,
}

const isOfType =
  ({ name, type }: File) =>
  (wanted: string) =>
    wanted.startsWith('.') ? name.toLowerCase().endsWith(wanted) : type === wanted

/** Why a file isn't taken, in words for the user. */
export function refusalOf(file: File, { what, types, formats, maxMb, refusal }: FileRules): string | undefined {
  if (refusal) return refusal(file)
  if (!file.size) return `${file.name} 是空文件，不能上传`
  const faults = [
    !types.some(isOfType(file)) && `上传${what}只能是 ${formats} 格式!`,
    file.size >= maxMb * 1024 ** 2 && `上传${what}大小不能超过 ${maxMb}MB!`,
  ]
  return faults.filter(Boolean).join('') || undefined
}

/** Whether a picture is one, and whole: a torn file or a text may be called .jpg as well. Other files aren't looked into. */
export async function opens(file: File) {
  if (!file.type.startsWith('image/')) return true
  const picture = await createImageBitmap(file).catch(() => undefined)
  picture?.close()
  return picture !== undefined
}
