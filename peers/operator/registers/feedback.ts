import type { FeedbackDetail, FeedbackRow } from '../../../src/operator/feedback/feedback.api'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { franchiseStores } from '../stores/franchiseStores'

/** What a store's boss says of one of the operator's products. */
interface StoreFeedback {
  id: number
  storeId: number
  /** The product that it was sent from. */
  comeType: string
  /** An entry of the dictionary of problem types. */
  typeId: number
  question: string
  advice: string
  imgUrls: string[]
  /** One of `states`. */
  status: string
  integral: number | ''
  handleAdvice: string
  createTime: string
  auditTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    storeFeedback: StoreFeedback
  }
}

/** `credited`: adopted, and its points are paid out. */
const states = { open: '1', rejected: '3', adopted: '4', credited: '5' }

export const feedbackPage = '/feedbackList'

/** What the list calls the products, by the codes of everything else. */
const productNames = ['Sorvane影楼', 'Sorvane门店', '营销活动', 'Quenby', 'Vessamoor']
const problemTypes = { dictType: '13', names: ['系统错误', '功能建议', '操作不便', '数据问题'] }

type Line = [product: string, type: number, question: string, advice: string, motifs: Motif[]]
const waiting: Line[] = [
  ['0', 1, '选片时不能把两张照片放在一起对比', '增加双图对比，按住空格切换', ['camera', 'print', 'frame']],
  ['1', 0, '手机上改了拍摄时间，电脑上要等很久才更新', '改完马上同步', ['scene']],
  ['0', 2, '开单页面要滚动很多次才能看到合计', '把合计固定在页面下方', []],
  ['2', 1, '活动海报不能换成自己店里的照片', '允许上传自己的图片', ['child', 'gift']],
  ['3', 3, '客户动态里的浏览数比小程序里少', '两边用同一个数', []],
]
const reviewed: [line: Line, status: string, reason: string, points: number | ''][] = [
  [['0', 1, '希望能按拍摄主题统计套系销量', '报表里加一列主题', []], states.adopted, '已排入下个版本', 200],
  [['4', 0, '导出的表格用旧版软件打不开', '提供旧格式', []], states.rejected, '旧格式已停止支持，请升级表格软件', ''],
  [['1', 1, '取件通知想加上门店地址', '短信模板里加地址', ['clothes']], states.credited, '建议很实用，已上线', 300],
  [['2', 2, '拼团活动结束后不能再看名单', '结束后保留三个月', []], states.credited, '已上线', 100],
]

/** The newest come first in the list, and so last into the records. */
export function seedFeedback(studio: Studio) {
  const { collection } = studio
  const types = problemTypes.names.map((value) =>
    collection('dictEntries').insert({ storeId: 0, dictType: problemTypes.dictType, value, parentId: 0 }),
  )
  const stores = franchiseStores(studio)
  function add([comeType, type, question, advice, motifs]: Line, hoursAgo: number, more: Partial<StoreFeedback> = {}) {
    collection('storeFeedback').insert({
      storeId: stores[(hoursAgo * 7) % stores.length]!.id,
      comeType,
      typeId: types[type]!.id,
      question,
      advice,
      imgUrls: motifs.map((motif) => picture(motif)),
      status: states.open,
      integral: '',
      handleAdvice: '',
      auditTime: '',
      createTime: minutesAgo(hoursAgo * 60 + 11),
      ...more,
    })
  }
  reviewed.toReversed().forEach(([line, status, handleAdvice, integral], turn) => {
    const hoursAgo = (reviewed.length - turn) * 61 + 170
    add(line, hoursAgo, { status, handleAdvice, integral, auditTime: minutesAgo((hoursAgo - 20) * 60) })
  })
  waiting.toReversed().forEach((line, turn) => add(line, (waiting.length - turn) * 29 - 25))
}

function rowOf({ collection }: Studio, { id, typeId, imgUrls, storeId, ...feedback }: Readonly<StoreFeedback>) {
  const { name = '', managerName = '', telephone = '' } = collection('stores').find(storeId) ?? {}
  return {
    feedBackId: id,
    storeId,
    typeId,
    storeName: name,
    manageName: managerName,
    telephone,
    ...feedback,
    dictType: collection('dictEntries').find(typeId)?.value ?? '',
    imgUrl: imgUrls.join(','),
  }
}

function findFeedback(call: Call) {
  const rows = call.collection('storeFeedback').all().toReversed()
  const found = filterRows(
    rows.map((feedback) => rowOf(call, feedback)),
    call.body,
    {
      search: ({ manageName, telephone }, text) => mentions(text, manageName, telephone),
      productType: 'comeType',
      status: true,
      typeId: true,
      storeId: true,
    },
  )
  const storeList = franchiseStores(call).map(({ id, name }) => ({ id, storeName: name }))
  const { content, ...page } = pageOf(found, call.body)
  const named = content.map((row): FeedbackRow => ({ ...row, comeType: productNames[Number(row.comeType)]! }))
  return ok({ storeList, pageList: { ...page, content: named } })
}

const tasks = { show: '1', reject: '2', adopt: '3' }

function handleFeedback(call: Call) {
  const { id, type, integral = '', handleAdvice = '' } = call.body
  const feedback = call.collection('storeFeedback').find(id)
  if (!feedback) return refuse('该反馈不存在或已删除')
  if (type === tasks.show) {
    const { telephone: managePhone, ...row } = rowOf(call, feedback)
    const feedBackParms: FeedbackDetail = { ...row, managePhone, imgUrls: feedback.imgUrls }
    return ok({ feedBackParms })
  }
  const isAdopted = type === tasks.adopt
  if (!isAdopted && type !== tasks.reject) return refuse('操作不正确')
  if (feedback.status !== states.open) return refuse('同事已经处理过该反馈，请刷新后查看')
  if (!handleAdvice) return refuse('请输入原因')
  if (String(handleAdvice).length > 300) return refuse('原因最多300个字符')
  if (isAdopted && !/^\d+$/.test(String(integral))) return refuse('请输入积分')
  call.collection('storeFeedback').patch(feedback.id, {
    status: isAdopted ? states.adopted : states.rejected,
    integral: isAdopted ? Number(integral) : '',
    handleAdvice: String(handleAdvice),
    auditTime: momentText(),
  })
  return ok()
}

export const feedbackEndpoints = [
  route('post', 'sorvane/feedback/findFeedBack', feedbackPage, findFeedback),
  route('post', 'sorvane/feedback/hrandFeedBack', feedbackPage, handleFeedback),
  route('get', 'sorvane/feedback/findDict', feedbackPage, ({ collection, query }) =>
    ok(collection('dictEntries').where({ dictType: query.dictType === problemTypes.dictType ? query.dictType : '' })),
  ),
]
