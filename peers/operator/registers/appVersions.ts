import type { AppVersion } from '../../../src/operator/releases/appVersions.api'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

declare module '../../kernel/records' {
  interface RecordKinds {
    appVersions: AppVersion
  }
}

export const appVersionPage = '/appVersions'
const gone = refuse('该版本不存在或已删除')
const packages = 'https://app.example.com/packages'

const releases: [version: string, type: string, text: string][] = [
  ['4.2.1', '1', '修复部分手机上传照片时闪退的问题'],
  ['4.2.1', '2', '修复部分手机上传照片时闪退的问题'],
  ['4.2.0', '1', '客资跟进支持语音转文字'],
  ['4.2.0', '2', '客资跟进支持语音转文字'],
  ['4.1.0', '1', '摄控本可以按摄影师查看'],
]

/** The newest come first in the list, and so last into the records. */
export function seedAppVersions({ collection }: Studio) {
  releases.toReversed().forEach(([versionNmber, type, text], index) => {
    const url = `${packages}/${versionNmber}.${type === '1' ? 'apk' : 'ipa'}`
    const createTime = minutesAgo((releases.length - index) * 12 * 24 * 60)
    collection('appVersions').insert({ versionNmber, type, url, content: `<p>${text}</p>`, status: '0', createTime })
  })
}

export const appVersionEndpoints = [
  route('get', 'studio/version/list', appVersionPage, ({ collection }) =>
    ok(collection('appVersions').all().toReversed()),
  ),
  route('get', 'studio/version/info/:id', appVersionPage, ({ collection, params }) => {
    const version = collection('appVersions').find(params.id)
    return version ? ok(version) : gone
  }),
  route('post', 'studio/version/save', appVersionPage, ({ collection, body }) => {
    const form = saveForm(body, { versionNmber: '', type: '', url: '', content: '' })
    if (!form.versionNmber) return refuse('请填写版本号')
    if (!body.id) collection('appVersions').insert({ ...form, status: '0', createTime: momentText() })
    else if (!collection('appVersions').patch(body.id, form)) return gone
    return ok()
  }),
  route('get', 'studio/version/delete/:id', appVersionPage, ({ collection, params }) => {
    if (!collection('appVersions').find(params.id)) return gone
    collection('appVersions').remove(params.id)
    return ok()
  }),
]
