import { picture } from '../../demo-files'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { franchiseStores } from '../stores/franchiseStores'
import { versionStates } from './steps'

/** One in each state of its account and of its code. */
const accounts = [1, 1, 1, 1, 1, 1, 1, 14, 16, 18, 19]
const versions = [4, 1, 2, 3, 5, 6, 7, 4, 4, 4, 4]
const reasons: Record<number, string> = {
  5: '页面内容与所选类目不符，请补充婚庆服务资质。',
  7: '近期提交较多，审核将延后一个工作日。',
}

export function seedMiniApps(studio: Studio) {
  const { collection } = studio
  const stores = franchiseStores(studio)
  accounts.forEach((accountStatus, place) => {
    const { id: storeId, name } = stores[place]!
    const versionStatus = versions[place]!
    collection('miniApps').insert({
      storeId,
      appId: `wx${(7_300_115 + place * 90_173).toString(16)}demo${place}`,
      nickName: name.replace(/店$/, ''),
      headImgUrl: picture('frame', name),
      principalName: `${name}文化传媒有限公司`,
      signature: '记录每一个值得留下的日子。',
      searchStatus: place % 5 === 4 ? 1 : 0,
      accountStatus,
      authStatus: place === 7 ? 2 : 1,
      versionStatus,
      userVersion: `2.${place % 4}.0`,
      failureReason: reasons[versionStatus] ?? null,
      domains: ['https://api.example.com'],
      categories: ['150/202'],
      submittedAt: versionStatus === versionStates.audited ? momentText() : minutesAgo(1440),
      ownerSetting: null,
      privacyTexts: place % 2 ? [{ privacy_key: 'PhoneNumber', privacy_text: '用于联系您确认预约' }] : [],
    })
  })
  stores.slice(accounts.length, accounts.length + 2).forEach(({ id: storeId, name, managerName }, place) => {
    collection('appRegistrations').insert({
      storeId,
      name: `${name}文化传媒有限公司`,
      code: `91310000MA1K${String(35_081_207 + place * 4_119)}`.slice(0, 18),
      codeType: 1,
      legalPersonaWechat: `studio-${storeId}`,
      legalPersonaName: managerName,
      componentPhone: '13800000003',
      licenseImgPath: picture('frame', '营业执照'),
      state: place ? '等待法人确认' : '注册成功',
      createTime: minutesAgo(3000 - place * 2880),
    })
  })
}
