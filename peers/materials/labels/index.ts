import { labelTypes } from '../../../facts/content'
import type { Area } from '../../common/area'
import { operatorStoreId } from '../../common/organisation/records'
import type { Studio } from '../../kernel/records'
import { labelsPage } from '../pages'
import { labelEndpoints } from './catalogue'

type Catalogue = Record<string, Record<string, string[]>>
const ofStores: Catalogue = {
  拍摄攻略: { 宝宝照: ['满月', '百天', '周岁'], 婚纱照: ['旅拍', '内景'], 全家福: [] },
  节日营销: { 春节: [], 儿童节: [], 七夕: [] },
  沟通话术: { 邀约: ['首次联系', '二次跟进'], 选片: [], 售后: [] },
}
const ofOperator: Catalogue = { 行业资讯: { 政策: [], 趋势: [] }, 平台公告: {} }
const ofManager: Catalogue = { 待发布: {}, 晨会分享: {} }

/** Beside those by which customers are told apart. */
function seedLabels({ collection }: Studio) {
  function seed(type: { storeId: number; labelType: number; clerkId?: number }, catalogue: Catalogue) {
    const add = (labelName: string, firstClassId = 0, secondClassId = 0) =>
      collection('labels').insert({ ...type, labelName, firstClassId, secondClassId }).id
    for (const [name, below] of Object.entries(catalogue)) {
      const first = add(name)
      for (const [middle, leaves] of Object.entries(below)) {
        const second = add(middle, first)
        for (const leaf of leaves) add(leaf, first, second)
      }
    }
  }
  for (const storeId of [1, 2, 3, operatorStoreId]) seed({ storeId, labelType: labelTypes.store }, ofStores)
  seed({ storeId: operatorStoreId, labelType: labelTypes.public }, ofOperator)
  seed({ storeId: 1, labelType: labelTypes.personal, clerkId: 1 }, ofManager)
}

export const materialLabels: Area = {
  name: 'materialLabels',
  seeds: { labels: seedLabels },
  menu: [{ directory: '素材', name: '标签管理', url: labelsPage, roles: ['前台', '门市'] }],
  endpoints: { openPlatform: labelEndpoints },
}
