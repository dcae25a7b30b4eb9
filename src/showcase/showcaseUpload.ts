import { groupOrderSystem } from '@/common/apis'
import {
  compressImage,
  pictureRules,
  postToStorage,
  storedReply,
  videoRules,
  type FileRules,
  type Upload,
} from '@/common/uploads'
import { toast } from '@/core/feedback'
import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

interface SignedPolicy {
  /** What the names of stored files begin with. */
  dir: string
  policy: string
  accessId: string
  callback: string
  signature: string
  storeId: number
  clerkId: number
}

interface Kind {
  fileType: 0 | 1
  /** 1: the folder becomes a case. */
  uploadType?: 1
  /** The file's name below the policy's folder, after a new identifier. */
  ending: (file: File) => string
  /** Pictures beyond so many bytes are encoded anew. */
  largest?: number
  rules: Partial<FileRules>
  address?: () => string
}

/** The storage puts the file's own name there. */
const withOwnName = () => '-${filename}'
const withExtension = ({ name }: File) => `.${name.slice(name.lastIndexOf('.') + 1)}`
const twoMb = 2 * 1024 ** 2
const pictures = {
  types: ['image/png', 'image/gif', 'image/jpeg'],
  formats: 'JPG、PNG或GIF',
  maxMb: Infinity,
}

function iconRefusal({ type, size }: File) {
  if (type !== 'image/png') return '请上传PNG格式图片'
  return size >= 40 * 1024 ? '图标大小需要小于40kb' : undefined
}

const kinds = {
  /** The pictures of a case or of the home page. */
  pictures: { fileType: 0, ending: withOwnName, largest: twoMb, rules: pictures },
  cover: { fileType: 0, ending: withExtension, largest: twoMb, rules: pictures },
  /** A cover that was cut here. */
  cutCover: { fileType: 0, ending: () => '.jpg', rules: pictures },
  /** Of a first-level module of the site. */
  icon: { fileType: 0, ending: withOwnName, rules: { ...pictures, types: ['image/png'], refusal: iconRefusal } },
  videos: { fileType: 1, ending: withOwnName, rules: videoRules },
  /** The film of a home page. */
  video: {
    fileType: 1,
    ending: withExtension,
    rules: {
      ...videoRules,
      refusal: ({ type }) => (type === 'video/mp4' ? undefined : '请上传正确的视频格式'),
    },
    address: () => settings.showcaseMediaUrl,
  },
  /** A picture of a folder that becomes a case. */
  folder: { fileType: 0, uploadType: 1, ending: withOwnName, largest: 0, rules: pictures },
} satisfies Record<string, Kind>
type ShowcaseMedia = keyof typeof kinds

/** What fields and choosers take: `<PictureField :upload="showcaseUpload('cover')" :rules="showcaseRules('cover')">`. */
export const showcaseRules = (media: ShowcaseMedia): FileRules => ({
  ...pictureRules,
  ...(kinds[media].rules as Partial<FileRules>),
})

/** Encoded anew, a GIF would no longer move. */
async function smaller(file: File, { largest = Infinity }: Kind) {
  if (file.size <= largest || file.type === 'image/gif') return file
  return compressImage(file, file.name).catch(() => undefined)
}

/** What came of a folder's picture: the case that it went into as `name`, and its size in megabytes. */
function folderReply(body: unknown): ApiReply | undefined {
  const reply = storedReply(body) as ApiReply<{ caseName?: string; cloudFileSize?: number | string }> | undefined
  const { caseName = '', cloudFileSize } = reply?.data ?? {}
  // the service tells no address here
  return reply && { ...reply, data: { url: caseName, name: caseName, size: Number(cloudFileSize) } }
}

/** One that is sent again goes to the same place: it may have arrived without an answer. */
const identifiers = new WeakMap<File, string>()
function identifierOf(file: File) {
  const own = identifiers.get(file) ?? crypto.randomUUID()
  identifiers.set(file, own)
  return own
}

/**
 * Uploads what the showcases show straight to the cloud storage, each file under a policy of its own. A folder's pictures
 * name the case that they belong to.
 */
export function showcaseUpload(media: ShowcaseMedia, caseName?: string): Upload {
  const kind: Kind = kinds[media]
  return async (file, options) => {
    const ready = await smaller(file, kind)
    if (!ready) {
      const msg = `${file.name} 不是可以打开的图片`
      if (!options?.quiet) toast.error(msg)
      return { ok: false, why: 'refused', msg }
    }
    const { uploadType = 0, fileType, ending, address = () => settings.showcaseStorageUrl } = kind
    const signed = await groupOrderSystem.post<SignedPolicy>(
      '/cloud/getSignedUrl',
      { uploadType, fileType },
      { quiet: options?.quiet },
    )
    if (!signed.ok) return { ...signed, reply: undefined }
    const { dir, policy, accessId, callback, signature, storeId, clerkId } = signed.data
    const fields = {
      key: dir + identifierOf(file) + ending(file),
      policy,
      OSSAccessKeyId: accessId,
      success_action_status: 200,
      callback,
      signature,
      'x:upload_type': uploadType,
      'x:file_type': fileType,
      'x:store_id': storeId,
      'x:clerk_id': clerkId,
      ...(caseName !== undefined && { 'x:case_name': caseName }),
      dir,
    }
    return postToStorage(address(), fields, ready, options, uploadType === 1 ? { envelope: folderReply } : undefined)
  }
}

const identifier = 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx-'.length

/** The name that a file had when it was chosen, as its address tells it. */
export function chosenName(url: string) {
  const name = url.slice(url.lastIndexOf('/') + 1)
  try {
    return decodeURIComponent(name).slice(identifier)
  } catch {
    return name.slice(identifier)
  }
}
