import type { StoredObject } from '../../cloud'
import { signPolicy } from '../../cloud/policy'
import { allowed, notAllowed } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { caseLibrary, caseScreens } from '../pages'
import { blankCase } from './records'

const folders = ['showcase', 'caseFolders'] as const
const megabyte = 1024 ** 2

export const uploadEndpoints = [
  /** A policy for pictures and films of the showcases, or for folders that become cases. */
  route('post', 'cloud/getSignedUrl', caseScreens, (call) => {
    const { body, store, clerk } = call
    const folder = folders[Number(body.uploadType)]
    if (!folder || ![0, 1].includes(Number(body.fileType))) return refuse('缺少上传类型')
    if (folder === folders[1] && !allowed(call, caseLibrary)) return notAllowed()
    const callback = Buffer.from(JSON.stringify({ callbackBody: 'object=${object}' })).toString('base64')
    const { host: _, ...signed } = signPolicy(`${store.id}/${folder}/`)
    return ok({ ...signed, callback, storeId: store.id, clerkId: clerk.id })
  }),
]

/**
 * Told by the storage of every file: a picture from a folder goes into the case of that folder's name, made with the first.
 * An older case of the same name is another one, which customers may see already. The signed folder says whose it is, not
 * the form. Undefined for any other file.
 */
export function fileFolderPicture({ collection }: Studio, { key, url, size, caseName }: StoredObject) {
  const [storeId, folder] = key.split('/')
  if (folder !== folders[1] || !caseName) return undefined
  const cases = collection('showcaseCases')
  const found =
    cases.where({ storeId: Number(storeId), caseName }).findLast(({ createTime }) => createTime > minutesAgo(1440)) ??
    cases.insert({
      ...blankCase,
      caseName,
      storeId: Number(storeId),
      labelIds: [],
      caseSize: 0,
      viewNum: 0,
      saveNum: 0,
      websiteCollectNum: 0,
      originId: 0,
      createTime: momentText(),
    })
  const isNew = !found.pictureUrls.includes(url)
  const caseSize = isNew ? Math.round((found.caseSize + size / megabyte) * 100) / 100 : found.caseSize
  if (isNew) {
    cases.patch(found.id, {
      pictureUrls: [...found.pictureUrls, url],
      coverUrl: found.coverUrl || url,
      microCoverUrl: found.microCoverUrl || url,
      caseSize,
    })
  }
  return { caseName, cloudFileSize: caseSize }
}
