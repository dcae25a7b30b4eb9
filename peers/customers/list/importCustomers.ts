import { blankBaby, type StoredCustomer } from '../../common/customers/customer'
import { isMobile } from '../../common/textCodes'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { amountOf } from '../../kernel/money'
import { dayIn, linesOf, numberIn } from '../../kernel/readSheet'
import { spreadsheet } from '../../kernel/spreadsheet'
import { addCustomer } from '../addCustomer'
import { allot, firstStageOf } from '../allot'
import { crmDictTypes, developerOf, isOpenChannel } from '../choices'
import { obstacleTo } from '../duplicates'
import { remind } from '../remind'

const titles = {
  name: '客户姓名',
  mobile: '电话',
  wechatNumber: '微信',
  channel: '客户渠道（必填）',
  shotType: '拍摄类型',
  budget: '预算',
  babyName: '宝宝姓名',
  babyBirthday: '宝宝生日',
  expectedDay: '预产期',
  marryDate: '婚期',
  address: '地址',
  remark: '备注',
}
type Line = Record<keyof typeof titles, string>
const dayFields = ['babyBirthday', 'expectedDay', 'marryDate'] as const
const mostRows = 5000

/** The customer of a line, or why it isn't taken. */
function customerOf(call: Call, line: Line): Partial<StoredCustomer> | string {
  const { collection, store } = call
  const { name, mobile, wechatNumber, address, remark, babyName } = line
  const open = { storeId: store.id, status: 1 }
  const channel = collection('channels')
    .where({ ...open, channelName: line.channel })
    .find((one) => isOpenChannel(call, one))
  const [shotType] = collection('crmDicts').where({ ...open, type: crmDictTypes.shotType, dictName: line.shotType })
  const budget = line.budget ? amountOf(numberIn(line.budget)) : ''
  const wrongDay = dayFields.find((field) => line[field] && !dayIn(line[field]))

  if (!mobile && !wechatNumber) return '电话和微信至少填写一项'
  if (mobile && !isMobile(mobile)) return '手机号格式不正确'
  if (!channel) return line.channel ? `没有“${line.channel}”这个渠道` : '请填写客户渠道'
  if (line.shotType && !shotType) return `没有“${line.shotType}”这个拍摄类型`
  if (budget === undefined) return '预算应为金额'
  if (wrongDay) return `${titles[wrongDay]}应为日期，如 2025-03-08`
  const obstacle = obstacleTo(call, store.id, { mobile, wechatNumber })
  if (obstacle) return obstacle

  const baby = { ...blankBaby, babyName, babyBirthday: dayIn(line.babyBirthday) }
  return {
    name,
    mobile,
    wechatNumber,
    address,
    remark,
    budget,
    channelId: channel.id,
    exploiterId: developerOf(call, channel.id) || call.clerk.id,
    shotType: shotType?.id ?? 0,
    marryDate: dayIn(line.marryDate),
    expectedDay: dayIn(line.expectedDay),
    isPregnancy: line.expectedDay ? 1 : 0,
    customerBabyList: babyName || baby.babyBirthday ? [baby] : [],
  }
}

async function importCustomers(call: Call) {
  const filled = await linesOf(call.form.get('file'), { titles, needed: ['mobile', 'channel'] })
  if (!filled) return refuse('无法识别该文件，请下载模板填写后再导入')
  if (!filled.length) return refuse('表格里没有客资')
  if (filled.length > mostRows) return refuse(`每次最多导入 ${mostRows} 条客资`)

  const storeId = call.store.id
  const failList = filled.flatMap(({ line, rowNum }) => {
    const fields = customerOf(call, line)
    if (typeof fields === 'string') return { rowNum, name: line.name, mobile: line.mobile, reason: fields }
    allot(call, addCustomer(call, { ...fields, storeId, stage: firstStageOf(call, storeId) }))
    return []
  })
  const [first] = failList
  if (first) {
    remind(
      call,
      'importFailed',
      [call.clerk.id],
      `${failList.length} 条客资导入失败，第 ${first.rowNum} 行：${first.reason}`,
    )
  }
  return ok({ successNum: filled.length - failList.length, failNum: failList.length, failList })
}

export const importEndpoint = route('post', 'customer/import', 'clientResourceManage_import', importCustomers)

/** Stands in for the web site that keeps the template. */
export const templateEndpoint = route('get', 'demo/site/upload/excel-template/:name', 'open', () =>
  spreadsheet([Object.values(titles)], '客资导入模板.xls'),
)
