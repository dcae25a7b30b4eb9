import { picture } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const devices: [storeId: number, clerkName: string, version: string, remoteAccount?: string][] = [
  [1, '林晓棠', '2.9.4', '318 204 776'],
  [1, '温如玉', '2.9.4', '502 113 948'],
  [1, '韩墨白', '2.9.3'],
  [1, '秦书瑶', '2.9.4'],
  [1, '谢安然', '2.8.6'],
  [2, '乔安琪', '2.9.4', '771 640 235'],
  [2, '邱泽宇', '2.9.1'],
  [3, '崔颖', '2.9.4'],
]

/** The wedding store has no introduction yet. */
export function seedStoreDetails({ collection }: Studio) {
  devices.forEach(([storeId, clerkName, sorvaneStudioVersion, remoteAccount = ''], index) =>
    collection('devices').insert({
      storeId,
      device: `02:00:5e:10:0${storeId}:${(0x21 + index * 7).toString(16)}`,
      sorvaneStudioVersion,
      clerkName,
      loginTime: minutesAgo(95 + index * 410),
      remoteAccount,
      remotePassword: remoteAccount && `demo${remoteAccount.slice(-3)}`,
    }),
  )
  collection('introductions').insert({
    storeId: 1,
    storeHeadUrl: picture('child'),
    storeName: '晨光儿童摄影湖滨店',
    establishTime: '2019 年 3 月',
    storeIntroduction: '西湖边的儿童摄影馆，从满月到毕业，陪孩子记下每一年。',
    businessTime: '每天 09:00-20:00',
    payMethod: '微信、支付宝、银行卡、现金',
    serviceFeatures: '一对一引导，服装一客一消毒，不满意免费重拍',
    storeIntroductionUrls: [picture('scene', '森系影棚'), picture('clothes', '服装间'), picture('print', '选片室')].map(
      (url) => ({ url }),
    ),
  })
  collection('moduleShares').insert({
    storeId: 1,
    moduleId: 1,
    lines: [
      { typeId: 1, storeId: 2 },
      { typeId: 0, storeId: 3 },
    ],
  })
}
