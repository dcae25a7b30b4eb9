import { randomUUID } from 'node:crypto'
import { handOvers, ruleKinds } from '../../../facts/customers'
import { holdersOf } from '../../common/organisation/access'
import { posts } from '../../common/organisation/posts'
import { today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { crmDictTypes } from '../choices'
import { blankRule } from './allocation'
import { noConditions } from './growth'
import { rotation } from './records'

const storeId = 1

export function seedCustomerSettings(studio: Studio) {
  const { collection } = studio
  const shotType = (dictName: string) =>
    collection('crmDicts').where({ storeId, type: crmDictTypes.shotType, dictName })[0]!.id
  const channel = (channelName: string) => collection('channels').where({ storeId, channelName })[0]!

  // what comes from two platforms goes round among those who invite
  const platforms = ['小红书', '微官网'].map(channel)
  const inviters = holdersOf(studio, storeId, posts.inviter)
  const rule = {
    ...blankRule,
    ruleType: String(ruleKinds.channel),
    fromIds: platforms.map(({ id }) => id).join(),
    echoData: JSON.stringify(platforms.map(({ parentId, id }) => [parentId, id])),
    allotRule: rotation,
    allotDepartmentId: [...new Set(inviters.map(({ departmentId }) => departmentId))].join(),
    allotClerkIds: inviters.map(({ id }) => id).join(),
    allotEchoData: JSON.stringify(inviters.map(({ departmentId, id }) => [departmentId, id])),
  }
  collection('allotRules').insert({
    storeId,
    processType: handOvers.fromEntry,
    setupRuleType: ruleKinds.channel,
    rules: [rule],
    turns: {},
  })

  for (const [from, to, condition] of [
    ['孕妇', '爱婴', { expectedDays: 7 }],
    ['爱婴', '儿童', { birthDays: 365 }],
  ] as const) {
    const pair = { originalType: shotType(from), targetType: shotType(to) }
    collection('growRules').insert({ storeId, ...pair, ...noConditions, ...condition, status: 1, appliedOn: today() })
  }

  for (const [formName, from, type] of [
    ['周岁照体验预约', '抖音', '儿童'],
    ['孕妈写真报名', '小红书', '孕妇'],
  ] as const) {
    const codes = { nameCode: 'field_1', mobileCode: 'field_2', wechatCode: 'field_3' }
    const target = { channelId: channel(from).id, shotType: shotType(type) }
    collection('onlineForms').insert({ storeId, key: randomUUID(), formName, ...target, ...codes, status: 1 })
  }

  collection('robotTemplates').insert({
    storeId,
    pushType: 1,
    pushTemplate: '喜报！门店又签下一张新订单，大家继续加油！',
  })
  collection('robotTemplates').insert({ storeId, pushType: 2, pushTemplate: '有一笔前期款已到账，请财务及时核对。' })
}
