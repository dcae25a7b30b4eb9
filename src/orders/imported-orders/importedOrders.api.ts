import { openPlatform } from '@/common/apis'
import { editorReply } from '@/common/uploads'
import type { Page } from '@/core/blocks'
import { settings } from '@/core/settings'

/** The fields of an order from another system, named as that system spelled them. */
export const importedFields = {
  orderNum: '订单号',
  parentsName: '家长姓名',
  babyName: '宝宝姓名',
  classType: '类别',
  source: '来源',
  paizhao: '拍照',
  chuxiu: '初修',
  xuanpian: '选片',
  jingxiu: '精修',
  sheji: '设计',
  kanshejie: '看设计',
  qujian: '取件',
  yuyueDate: '预约时间',
  paizhaoDate: '拍照时间',
  xuanpianDate: '选片时间',
  kanshejiDate: '看设计时间',
  qujianDate: '取件时间',
  jiedanren: '接单人',
  seryName: '套系名称',
  seryPrice: '套系价格(元)',
  sheyingshi: '摄影师',
  huazhuangPeople: '化妆引导师',
  chuxiuPeople: '初修师',
  xuanpianPeople: '选片师',
  jingxiuPeople: '精修师',
  shejiPeople: '设计师',
  kanshejiePeople: '看设计师',
  ludan: '录单师',
  zhekou: '折扣',
  zhekouhou: '折扣后',
  shouquanhou: '授权后',
  fatherMobile: '爸爸手机号',
  motherMobile: '妈妈手机号',
  fatherBirthday: '爸爸生日农',
  motherBirthday: '妈妈生日农',
  babyBirthday: '宝宝生日农',
  hunqi: '婚期农',
}
export type ImportedOrder = Record<keyof typeof importedFields, string>

export const loadImportedOrders = (query: { searchInfo: string }) =>
  openPlatform.post<Page<ImportedOrder>>('sorvane/erpOrder/otherOrder', query, { fields: { seryPrice: 'text' } })

/** What an import answers isn't settled: only a refusal counts as one. */
const importTo = (path: string) => (file: File) => {
  const form = new FormData()
  form.append('upfile', file, file.name)
  form.append('type', '')
  const url = new URL(settings.uploadBaseUrl + path, location.href).href
  return openPlatform.post(url, form, { envelope: (body) => editorReply(Object(body)), quiet: true })
}

export const importOrders = importTo('sorvane/csv/importNew')
export const importPackages = importTo('sorvane/csv/importSery')
