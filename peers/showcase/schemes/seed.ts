import type { SchemeBlock } from '../../../src/showcase/schemes/blocks'
import { picture } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { blankTemplate } from './records'

const storeId = 1

const text = (name: string, ...fields: [name: string, type: string][]): SchemeBlock => ({
  name,
  type: 'textTemplate',
  value: [],
  style: {},
  children: fields.map(([label, type]) => ({ name: label, type, value: '', style: {} })),
})
const pictures = (...names: string[]): SchemeBlock => ({
  name: '图片模板',
  type: 'pictureTemplate',
  value: names.map((name) => ({ name, url: picture('scene', name) })),
  style: {},
})
const collection: SchemeBlock = { name: '收藏内容', type: 'collection', value: [], style: {} }

const makers = text('方案制作人', ['摄影师', 'name'], ['化妆师', 'phone'], ['引导师', 'phone'])
const customer = text(
  '文字模板',
  ['宝宝姓名', 'name'],
  ['手机', 'phone'],
  ['身高', 'height'],
  ['体重', 'weight'],
  ['鞋码', 'shoeSize'],
  ['妆面需求', 'makeupDemand'],
)

const types: Record<string, string[]> = {
  儿童: ['满月百天', '周岁', '外景亲子'],
  孕妇: ['棚拍', '外景'],
  全家福: ['三口之家', '四世同堂'],
}

const templates: [name: string, type: string, status: number, ...blocks: SchemeBlock[]][] = [
  ['周岁标准方案', '周岁', 1, makers, customer, pictures('主景', '蛋糕区', '抓周台'), collection],
  ['百天棚拍两组造型', '满月百天', 1, customer, pictures('向日葵'), pictures('羽毛', '小浴缸', '针织毯', '星月')],
  ['外景亲子（春夏）', '外景亲子', 1, text('文字模板', ['集合地点', 'other'], ['手机', 'phone']), collection],
  ['孕妇轻奢（旧版）', '棚拍', 0, makers, pictures('纱帘', '落地窗')],
]

export function seedSchemes({ collection: records }: Studio) {
  const author = { storeId, createName: records('clerks').where({ storeId })[0]!.name }
  for (const [place, [typeName, below]] of Object.entries(types).entries()) {
    const made = { ...author, createTime: minutesAgo((200 - place) * 1440), status: 1 }
    const { id: parentId } = records('schemeTypes').insert({ ...made, parentId: 0, typeName })
    for (const name of below) records('schemeTypes').insert({ ...made, parentId, typeName: name })
  }
  const [service] = records('serviceTypes').where({ storeId, status: 1 })
  for (const [place, [templateName, typeName, status, ...blocks]] of templates.entries()) {
    const type = records('schemeTypes')
      .all()
      .findLast((one) => one.typeName === typeName && one.parentId)
    records('schemeTemplates').insert({
      ...blankTemplate,
      ...author,
      templateName,
      status,
      templateTypeId: type!.id,
      serviceType: service!.id,
      content: JSON.stringify(blocks),
      createTime: minutesAgo((120 - place * 30) * 1440),
    })
  }
}
