import type { ImportedOrder } from '../../src/orders/imported-orders/importedOrders.api'
import { addPackage } from '../catalogue/packages/endpoints'
import { dayAfter } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { amountOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { maskPhones } from '../common/organisation/phones'

declare module '../kernel/records' {
  interface RecordKinds {
    importedOrders: ImportedOrder & { id: number; storeId: number }
  }
}

/** In the order of a file's columns, which is that of the list. */
const fields = `orderNum parentsName babyName classType source paizhao chuxiu xuanpian jingxiu sheji kanshejie qujian
  yuyueDate paizhaoDate xuanpianDate kanshejiDate qujianDate jiedanren seryName seryPrice sheyingshi
  huazhuangPeople chuxiuPeople xuanpianPeople jingxiuPeople shejiPeople kanshejiePeople ludan zhekou zhekouhou
  shouquanhou fatherMobile motherMobile fatherBirthday motherBirthday babyBirthday hunqi`.split(/\s+/)

const orderOf = (cells: string[]) =>
  Object.fromEntries(fields.map((field, place) => [field, cells[place] ?? ''])) as ImportedOrder

/** The lines of an uploaded table below its headings; none where it is no table. */
async function linesOf({ form }: Call): Promise<string[][]> {
  const file = form.get('upfile')
  if (!file || typeof file === 'string' || !/\.(csv|xlsx?)$/i.test(file.name)) return []
  const { read, utils } = await import('@e965/xlsx')
  try {
    const book = /csv$/i.test(file.name)
      ? read(await file.text(), { type: 'string', raw: true })
      : read(await file.arrayBuffer())
    const lines = utils.sheet_to_json<string[]>(book.Sheets[book.SheetNames[0]!]!, {
      header: 1,
      raw: false,
      defval: '',
    })
    return lines.slice(1).filter(([first]) => first?.trim())
  } catch {
    return [] // told as a file without lines
  }
}

const noLines = refuse('文件中没有可导入的内容，请上传带表头的 CSV 或 Excel 文件')
const needs = '/importedOrders'

export const importedOrderEndpoints = [
  route('post', 'sorvane/erpOrder/otherOrder', needs, (call) => {
    const rows = filterRows(
      call.collection('importedOrders').where({ storeId: call.store.id }).toReversed(),
      call.body,
      {
        searchInfo: (row, text: string) =>
          mentions(text, row.orderNum, row.parentsName, row.babyName, row.fatherMobile, row.motherMobile),
      },
    )
    return ok(pageOf(maskPhones(call, rows, 'fatherMobile', 'motherMobile'), call.body))
  }),
]

export const importEndpoints = [
  route('post', 'sorvane/csv/importNew', needs, async (call) => {
    const orders = (await linesOf(call)).map(orderOf)
    if (!orders.length) return noLines
    for (const order of orders)
      call.collection('importedOrders').upsert({ storeId: call.store.id, orderNum: order.orderNum }, order)
    return ok(null, `已导入${orders.length}个订单`)
  }),
  // name and price of a package in each line
  route('post', 'sorvane/csv/importSery', needs, async (call) => {
    const lines = await linesOf(call)
    if (!lines.length) return noLines
    const wrong = lines.find(([, price]) => amountOf(price) === undefined)
    if (wrong) return refuse(`套系“${wrong[0]}”的价格不正确`)
    const packages = call.collection('packages')
    const storeId = call.store.id
    const before = packages.where({ storeId }).length
    for (const [seryName = '', price] of lines) {
      if (!packages.where({ storeId, seryName }).length)
        addPackage(call, storeId, { seryName, seryPrice: Number(price) })
    }
    return ok(null, `已导入${packages.where({ storeId }).length - before}个新套系`)
  }),
]

const families = [
  ['周雅琴', '乐乐', '百天纪念', 1299],
  ['吴晓芸', '果果', '周岁经典', 1999],
  ['郑海燕', '小满', '成长三部曲', 3999],
  ['冯丽娜', '豆豆', '亲子时光', 1599],
] as const

export function seedImportedOrders({ collection }: Studio) {
  families.forEach(([parentsName, babyName, seryName, price], place) => {
    const day = (later: number) => dayAfter(place * 35 + later - 600).slice(0, 10)
    collection('importedOrders').insert({
      ...orderOf([
        `OLD${day(0).replaceAll('-', '')}01`,
        parentsName,
        babyName,
        '儿童',
        '门店',
        ...Array<string>(7).fill('OK'),
        ...[0, 5, 12, 30, 45].map(day),
        '林晓',
        seryName,
        String(price),
      ]),
      storeId: 1,
      zhekouhou: String(price),
      motherMobile: `1370571260${place}`,
    })
  })
}
