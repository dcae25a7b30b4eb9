import { ask } from '@/core/feedback'
import { mapData, type CallResult } from '@/core/request'
import { settings } from '@/core/settings'
import { loadPrivacy, type OwnerSetting, type PrivacyItem } from './miniApps.api'

/** A page of the program that WeChat is to look at. */
export interface AuditItem {
  address: string
  title: string
  tag: string
  first_class: string
  second_class: string
  third_class: string
  first_id: number | null
  second_id: number | null
  third_id: number | null
}
const noItem = { address: '', title: '', tag: '', third_class: '', third_id: null }
export const auditItem = (): AuditItem => ({
  ...noItem,
  first_class: '生活服务',
  second_class: '婚庆服务',
  first_id: 150,
  second_id: 202,
})

export const blankCode = () => ({
  templateId: null as number | null,
  extJson: '{}',
  userVersion: null as string | null,
  userDesc: null as string | null,
})
export const blankAudit = () => ({
  item_list: [auditItem()],
  feedback_info: null as string | null,
  feedback_stuff: null as string | null,
  version_desc: null as string | null,
  preview_info: { video_id_list: null as string[] | null, pic_id_list: null as string[] | null },
  ugc_declare: {
    scene: ['0'],
    method: [] as string[],
    other_scene_desc: null as string | null,
    has_audit_team: '0',
    audit_desc: null as string | null,
  },
})
export type CodeForm = ReturnType<typeof blankCode>
export type AuditForm = ReturnType<typeof blankAudit>

const usualContact = (): OwnerSetting => ({
  contact_email: settings.platformContact.email,
  contact_phone: settings.platformContact.phone,
  contact_qq: settings.platformContact.qq,
  contact_weixin: settings.platformContact.weixin,
  notice_method: '公告',
  store_expire_timestamp: '30天',
})

export const blankPrivacy = () => ({
  privacyVer: 1,
  ownerSetting: usualContact(),
  privacySettingList: [] as PrivacyItem[],
})
export type PrivacyForm = ReturnType<typeof blankPrivacy>

/**
 * The guide as it stands: the platform's contact where a program names none, and the texts that are set already. Where the
 * service refuses, there may be none yet: the user decides whether the `known` one may replace it.
 */
export async function readPrivacy(appId: string, known: PrivacyForm): Promise<CallResult<PrivacyForm>> {
  const result = await loadPrivacy(appId, known.privacyVer)
  const question = '没有读到现有的隐私指引。继续填写并提交，会替换已有的内容。要继续吗？'
  if (!result.ok && result.why === 'refused' && (await ask(question))) return { ok: true, data: known, msg: '' }
  return mapData(result, (guide) => {
    const { ownerSetting, privacyList, settingList } = guide ?? {} // a program may have none yet
    const given = Object.entries(ownerSetting ?? {}).filter(([, value]) => value)
    const textOf = (key: string) => settingList?.find(({ privacy_key }) => privacy_key === key)?.privacy_text
    return {
      privacyVer: known.privacyVer,
      ownerSetting: { ...usualContact(), ...Object.fromEntries(given) },
      privacySettingList: (privacyList ?? []).map((item) => ({
        ...item,
        privacy_text: textOf(item.privacy_key) ?? item.privacy_text,
      })),
    }
  })
}
