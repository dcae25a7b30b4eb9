/** What a screen takes; a refusal names the formats and the limit in its own words. */
export interface FileRules {
  /** What the files are called: "图片", "头像图片". */
  what: string
  types: string[]
  /** The types as the user knows them: "JPEG或PNG". */
  formats: string
  /** A file has to be smaller than this. */
  maxMb: number
}

export const pictureRules: FileRules = {
  what: '图片',
  types: ['image/jpeg', 'image/png'],
  formats: 'JPEG或PNG',
  maxMb: 20,
}

/** Why a file isn't taken, in words for the user. */
export function refusalOf(file: File, { what, types, formats, maxMb }: FileRules): string | undefined {
  if (!types.includes(file.type)) return `上传${what}只能是 ${formats} 格式!`
  if (file.size >= maxMb * 1024 ** 2) return `上传${what}大小不能超过 ${maxMb}MB!`
  return undefined
}
