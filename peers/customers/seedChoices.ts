import { storeTypes } from '../../facts/organisation'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { crmDictTypes, ownChannel, type CrmColor } from './choices'

type ShotType = [dictName: string, dictCode: string, serviceType: number]
const portrait: ShotType = ['写真', 'PORTRAITPHOTO', 3]
const pregnancy: ShotType = ['孕妇', 'PREGNANTPHOTO', 2]
const childShotTypes: ShotType[] = [
  ['儿童', 'CHILDPHOTO', 0],
  ['爱婴', 'BABYPHOTO', 5],
  pregnancy,
  ['全家福', 'FAMILY', 6],
  portrait,
]
const weddingShotTypes: ShotType[] = [['婚纱', 'WEDDINGPHOTO', 1], ['礼服', 'FORMALDRESS', 1], portrait, pregnancy]

const entries = {
  [crmDictTypes.invalid]: ['空号错号', '非本地客户', '同行咨询', '没有拍摄需求'],
  [crmDictTypes.lost]: [
    '已在别家拍摄',
    '价格超出预算',
    '档期不合适',
    '多次联系不上',
    '暂时不想拍了',
    '对样片风格不满意',
  ],
  [crmDictTypes.level]: ['普通客户', '重点客户', '老客户'],
  [crmDictTypes.undecided]: ['要和家人商量', '还在比较价格', '没有喜欢的风格'],
}

const channels = {
  线上平台: ['美团', '大众点评', '抖音', '小红书'],
  转介绍: ['老客转介绍', '员工介绍'],
  线下活动: ['自然进店', '商场展位', '异业合作'],
}

const states: [name: string, color: string, type: number][] = [
  ['已接通', '#417505', 1],
  ['未接通', '#d48806', 1],
  ['拒接', '#d0021b', 1],
  ['已添加', '#417505', 2],
  ['等待通过', '#d48806', 2],
]

const intentions = ['A.一周内可定', 'B.一个月内可定', 'C.有意向，时间未定', 'D.随便问问']

const colors: [CrmColor['useType'], name: string, font: string | null, backdrop: string | null, status?: 0][] = [
  ['sentBack', '审核打回', '#3370ff', null],
  ['overdue', '逾期待跟进', '#d0021b', null],
  ['today', '今日待跟进', '#b36b00', null],
  ['new', '新客资', null, '#f3f9ec'],
  ['A', 'A类客资', null, '#ffe3e0', 0],
  ['B', 'B类客资', null, '#ffe9dc', 0],
  ['C', 'C类客资', null, '#fff4d6', 0],
  ['D', 'D类客资', null, '#dcf7f5', 0],
  ['E', 'E类客资', null, '#e0f0ff', 0],
  ['F', 'F类客资', null, '#f0f0f0', 0],
]

/** The lists from which a store's staff choose, as the service gives them to a new store. */
export function seedCustomerChoices({ collection }: Studio, storeId: number) {
  const store = collection('stores').find(storeId)!
  const addEntry = (type: number, dictName: string, index: number, more = {}) =>
    collection('crmDicts').insert({ storeId, type, dictName, sort: index + 1, status: 1, ...more })

  const shotTypes = store.storeType === storeTypes.wedding ? weddingShotTypes : childShotTypes
  shotTypes.forEach(([dictName, dictCode, serviceType], index) => {
    const { id: shotType } = addEntry(crmDictTypes.shotType, dictName, index, { dictCode, serviceType })
    intentions.forEach((intentionDescribe, place) =>
      collection('intentions').insert({
        storeId,
        shotType,
        intentionDegree: place + 1,
        intentionDescribe,
        changePeriod: place + 1,
        unit: 3,
        followDay: place * 2 + 1,
        noDateIntention: 0,
        canBeDelete: 0,
        createTime: minutesAgo(300 * 24 * 60),
      }),
    )
  })
  addEntry(crmDictTypes.site, store.name, 0)
  for (const [type, names] of Object.entries(entries))
    names.forEach((name, index) => addEntry(Number(type), name, index))

  const addChannel = (channelName: string, index: number, parentId = 0, channelType = ownChannel) =>
    collection('channels').insert({
      storeId,
      parentId,
      channelName,
      sort: index + 1,
      status: 1,
      channelType,
      exploiterId: 0,
    })
  Object.entries(channels).forEach(([bigClass, names], index) => {
    const { id } = addChannel(bigClass, index)
    names.forEach((name, place) => addChannel(name, place, id))
  })
  const given = addChannel('系统渠道', 3, 0, 0)
  ;['微官网', '营销活动'].forEach((name, place) => addChannel(name, place, given.id, 0))

  for (const [communicateName, backgroundColor, communicateType] of states) {
    collection('communicateStates').insert({
      storeId,
      communicateName,
      backgroundColor,
      communicateType,
      status: 1,
      sourceType: 0,
    })
  }
  colors.forEach(([useType, useTypeName, fontColor, backdropColor, status = 1], index) =>
    collection('crmColors').insert({
      storeId,
      useType,
      useTypeName,
      sort: index + 1,
      fontColor,
      backdropColor,
      useTypeNameColor: fontColor,
      status,
    }),
  )
}
