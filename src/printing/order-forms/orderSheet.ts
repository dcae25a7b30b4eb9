import { moneyText } from '@/core/helpers/numbers'
import type {
  NamedServiceType,
  OrderPrintRecord,
  PrintedBaby,
  PrintedOrder,
  PrintedSpot,
  PrintingStore,
} from './orderForms.api'
import { orderedServiceText, servicesText, spotsText } from './paragraphs'
import { usualAgreement } from './usualAgreement'

export type OrderFormKind = 'child' | 'wedding' | 'service'

export interface Entry {
  caption: string
  text: string
  /** Staff may correct it before they print. */
  isEditable: boolean
  placeholder?: string
}

/** An order form or service sheet as texts. */
export interface OrderSheet {
  title: string
  number: string
  opened: string
  /** One to three entries in each. */
  facts: Entry[][]
  contents: Entry[]
  storeLine: string[]
  agreement: string
  signUrl?: string | null
  sealUrl?: string | null
  fileName: string
}

/** Cells that no record fills, as they begin. */
const freeTexts = { 拍摄内容: '拍摄内容：', 拍摄备注: '备注：', 产品备注: '备注：' }

interface FormSetting {
  kind: OrderFormKind
  types: NamedServiceType[]
  /** The right to correct forms; undefined for those whose role knows nothing of the order list. */
  mayEdit: boolean | undefined
}

const minuteOf = (moment?: string | null) => moment?.slice(0, 16)
const amountOf = (amount?: string | number | null) => ((amount ?? '') === '' ? '' : moneyText(amount!))
const sexes: Partial<Record<string, string>> = { 0: '男', 1: '女' }
const sexOf = ({ babySex, isBorn }: PrintedBaby) => (String(isBorn) === '0' ? '未出生' : sexes[String(babySex)])
const ofBabies = (babies: PrintedBaby[], text: (baby: PrintedBaby) => string | null | undefined) =>
  babies.map(text).filter(Boolean).join('、')

function factsOf(record: OrderPrintRecord, { kind, mayEdit = false }: FormSetting, type?: NamedServiceType): Entry[][] {
  const babies = record.babys ?? []
  const babyRow = {
    宝宝姓名: ofBabies(babies, ({ babyName }) => babyName),
    宝宝生日: ofBabies(babies, ({ babyBirthday }) => babyBirthday?.slice(0, 10)),
    宝宝性别: ofBabies(babies, sexOf),
  }
  const rows = [
    {
      客户姓名: record.customerName,
      联系方式: record.customerMobile,
      客户身份: String(record.customerSex) === '0' ? type?.manNamed : type?.womanNamed,
    },
    ...(kind === 'child' || babies.length ? [babyRow] : []),
    { 订单套系: record.seryName, 接单人: record.clerkName },
    { 订单金额: amountOf(record.receivables), 欠款金额: amountOf(record.arrears), 拍照张数: record.originalPhotoNum },
    {
      精修张数: record.refinedNum,
      入底张数: Number(record.ruDi) === -1 ? '全部' : record.ruDi,
      入册P数: record.pNumber,
    },
    {
      [kind === 'child' ? '拍摄时间' : '预约拍摄时间']: minuteOf(record.photographerDate),
      ...(kind === 'wedding' && { 婚期: record.marryDateSolar?.slice(0, 10) || record.marryDate?.slice(0, 11).trim() }),
      预约选片时间: minuteOf(record.selectDate),
    },
  ]
  return rows.map((row) =>
    Object.entries(row).map(([caption, value]) => ({ caption, text: String(value ?? ''), isEditable: mayEdit })),
  )
}

function sheetOf(
  record: OrderPrintRecord,
  setting: FormSetting,
  own: { spots: Entry[]; services: string[] },
): OrderSheet {
  const { kind, types, mayEdit = false } = setting
  const type = types.find(({ serviceId }) => String(serviceId) === String(record.serviceTypeId))
  const free = (caption: keyof typeof freeTexts) => ({ caption, text: freeTexts[caption], isEditable: mayEdit })
  const products = kind === 'wedding' ? record.productTexts : record.orderGrowProducts
  return {
    title: `${record.storeName ?? ''}${kind === 'service' ? '服务单' : '订单'}`,
    number: [`订单号：${record.arrangeNum ?? ''}`, type && `（${type.serviceName}）`].join(''),
    opened: record.createTime ? `开单时间：${minuteOf(record.createTime)}` : '',
    facts: factsOf(record, setting, type),
    contents: [
      ...own.spots,
      free('拍摄内容'),
      free('拍摄备注'),
      ...own.services.map((text) => ({ caption: '服务内容', text, isEditable: true })),
      { caption: '产品内容', text: products ?? '', isEditable: mayEdit },
      free('产品备注'),
      {
        caption: '附加内容',
        text: '',
        isEditable: true,
        placeholder: kind === 'child' ? undefined : '(空白 请手动输入)',
      },
    ],
    storeLine: [
      record.storePhone && `门店电话：${record.storePhone}`,
      record.storeAddress && `门店地址：${record.storeAddress}`,
    ].filter((text): text is string => Boolean(text)),
    agreement: record.printInstructions || (kind === 'service' ? '' : usualAgreement),
    signUrl: record.signUrl,
    fileName: `${record.arrangeNum ?? ''}-${record.customerName ?? ''}.jpeg`,
  }
}

export function orderForm(record: OrderPrintRecord, setting: FormSetting): OrderSheet {
  const { kind, mayEdit } = setting
  const isChild = kind === 'child'
  const rounds = mayEdit === undefined ? [] : (record.orderGrowScenics ?? [])
  return sheetOf(record, setting, {
    spots: rounds.map(({ orderScenics }, place) => ({
      caption: '拍摄安排',
      text: `第${place + 1}次${isChild && mayEdit ? ' ' : '：'}${spotsText(orderScenics ?? [])}`,
      isEditable: Boolean(mayEdit),
    })),
    services: (record.orderGrowServices ?? []).map(
      ({ orderServices }, place) => `第${place + 1}次：${servicesText(orderServices ?? [], isChild)}`,
    ),
  })
}

/** An order in the form of a print record. */
function recordOf({ order = {}, storeCustomer: customer = {}, ...document }: PrintedOrder): OrderPrintRecord {
  const products = (document.orderGrowProducts ?? []).flatMap((group) => group.products ?? [])
  return {
    ...document,
    ...order,
    arrangeNum: order.orderNum,
    customerName: customer.name,
    customerMobile: customer.mobile,
    customerSex: customer.customerSex,
    clerkName: order.orderClerks?.map(({ clerkName }) => `${clerkName},`).join(''),
    orderGrowProducts: products.map(({ productName, productNum }) => `${productName} ×${productNum}`).join('；'),
  }
}

/** What the order itself tells of a round, for whatever its print record leaves out. */
export function roundRecord(document: PrintedOrder, growNum: number): OrderPrintRecord {
  const round = document.orderGrowScenics?.find((one) => Number(one.growNum) === growNum)
  const first = round?.orderScenics?.[0] ?? {}
  // a round without spots has a bare entry for its counts
  const isSpot = (spot: PrintedSpot) => Boolean(spot.scenicName || spot.photographerStartDate)
  return {
    ...recordOf(document),
    originalPhotoNum: first.originalPhotoNum,
    refinedNum: first.refinedNum,
    ruDi: first.ruDi,
    pNumber: first.pNumber,
    photographerDate: first.photographerStartDate,
    orderGrowScenics: document.orderGrowScenics?.map(({ orderScenics }) => ({
      orderScenics: orderScenics?.filter(isSpot),
    })),
  }
}

export function serviceSheet(document: PrintedOrder, store: PrintingStore, setting: FormSetting): OrderSheet {
  const { order = {} } = document
  const record: OrderPrintRecord = {
    ...recordOf(document),
    storePhone: store.customerServerMobile,
    storeAddress: store.address,
    // totals over its rounds, which a service order rarely has
    originalPhotoNum: order.originalPhotoNum || '',
    refinedNum: order.refinedNum || '',
    ruDi: order.bottomEntryNum || '',
    pNumber: order.pNumber || '',
    printInstructions: store.storeAttach?.orderInstructions,
  }
  const services = (document.orderGrowServices ?? []).flatMap(({ orderServices }) =>
    (orderServices ?? []).map(orderedServiceText),
  )
  return {
    ...sheetOf(record, setting, { spots: [], services: services.length ? services : [''] }),
    sealUrl: store.sealUrl,
  }
}
