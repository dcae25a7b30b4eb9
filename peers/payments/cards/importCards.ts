import { cardMethodId } from '../../../facts/codes'
import { payMethodType } from '../../common/payments/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { dayIn, linesOf, numberIn } from '../../kernel/readSheet'
import { spreadsheet } from '../../kernel/spreadsheet'
import { path } from './cardRow'
import { issueNumber, openCard } from './charges'

const titles = {
  name: '姓名',
  mobile: '手机号',
  amount: '充值金额',
  payMethod: '支付方式',
  createTime: '开卡日期',
  babyName: '宝宝姓名',
  babyBirthday: '宝宝生日',
  remark: '备注',
}
const days = ['createTime', 'babyBirthday'] as const
const mostRows = 2000

/** Opens the card of a line as staff would. Gives why it can't be opened. */
function objectionTo(call: Call, line: Record<keyof typeof titles, string>): string | undefined {
  const { collection, store } = call
  const { mobile, payMethod: wanted } = line
  const amount = line.amount ? numberIn(line.amount) : 0
  const wrongDay = days.find((field) => line[field] && !dayIn(line[field]))
  if (wrongDay) return `${titles[wrongDay]}应为日期，如 2025-03-08`
  if (amount === undefined) return '充值金额应为数字'
  if (collection('memberCards').where({ storeId: store.id, mobile, isDel: 0 }).length) return '该手机号已有会员卡'
  const method = collection('dictEntries')
    .where({ dictType: payMethodType })
    .find(
      ({ id, value, storeId }) => value === wanted && [0, store.id].includes(storeId) && String(id) !== cardMethodId,
    )
  if (amount && !method) return wanted ? `没有“${wanted}”这个支付方式` : '请填写支付方式'

  const body = {
    ...line,
    storeId: store.id,
    cardNumber: issueNumber(call),
    totalAmount: amount,
    received: amount,
    payMethodId: method?.id,
    payMethod: method?.value,
    createTime: dayIn(line.createTime) || undefined,
    babyBirthday: dayIn(line.babyBirthday),
  }
  const opened = openCard({ ...call, body })
  return opened.ok ? undefined : opened.msg
}

async function importCards(call: Call) {
  const lines = await linesOf(call.form.get('file'), { titles, needed: ['name', 'mobile'] })
  if (!lines) return refuse('无法识别该文件，请下载模板填写后再导入')
  if (!lines.length) return refuse('表格里没有会员')
  if (lines.length > mostRows) return refuse(`每次最多导入 ${mostRows} 位会员`)
  const failList = lines.flatMap(({ line, rowNum }) => {
    const reason = objectionTo(call, line)
    return reason ? { rowNum, name: line.name, mobile: line.mobile, reason } : []
  })
  return ok({ successNum: lines.length - failList.length, failNum: failList.length, failList })
}

export const cardImportEndpoints = [route('post', `${path}/import`, '/memberList', importCards)]

/** Stands in for the web site that keeps the template. */
export const cardTemplateEndpoint = route('get', 'demo/site/upload/member-template/:name', 'open', () =>
  spreadsheet([Object.values(titles)], '会员导入模板.xls'),
)
