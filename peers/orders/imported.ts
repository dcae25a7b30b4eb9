import { importedFields } from '../../facts/importedOrders'
import type { ImportedOrder } from '../../src/orders/imported-orders/importedOrders.api'
import { addPackage } from '../catalogue/packages/endpoints'
import { maskPhones } from '../common/organisation/phones'
import { dayAfter } from '../kernel/days'
import { ok, refuse, route } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { amountOf } from '../kernel/money'
import { importReport, linesOf, numberIn, type BadLine } from '../kernel/readSheet'
import type { Studio } from '../kernel/records'
import { importedOrdersPage } from './menu'

declare module '../kernel/records' {
  interface RecordKinds {
    importedOrders: ImportedOrder & { id: number; storeId: number }
  }
}

const noLines = (...needed: string[]) =>
  refuse(`文件中没有可导入的内容，请上传首行有“${needed.join('”“')}”等列名的 CSV 或 Excel 文件`)

export const importedOrderEndpoints = [
  route('post', 'sorvane/erpOrder/otherOrder', importedOrdersPage, (call) => {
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
  route('post', 'sorvane/csv/importNew', importedOrdersPage, async (call) => {
    const lines = (await linesOf(call.form.get('upfile'), { titles: importedFields, needed: ['orderNum'] })) ?? []
    const orders = lines.filter(({ line }) => line.orderNum)
    if (!orders.length) return noLines(importedFields.orderNum)
    for (const { line } of orders)
      call.collection('importedOrders').upsert({ storeId: call.store.id, orderNum: line.orderNum }, line)
    const badLines = lines.filter(({ line }) => !line.orderNum).map(({ rowNum }) => ({ rowNum, reason: '缺少订单号' }))
    return ok(null, importReport(`已导入${orders.length}个订单`, badLines))
  }),
  route('post', 'sorvane/csv/importSery', importedOrdersPage, async (call) => {
    const { seryName: name, seryPrice: price } = importedFields
    const lines = await linesOf(call.form.get('upfile'), { titles: { name, price }, needed: ['name', 'price'] })
    if (!lines?.length) return noLines(name, price)
    const packages = call.collection('packages')
    const storeId = call.store.id
    const badLines: BadLine[] = []
    let newCount = 0
    for (const { rowNum, line } of lines) {
      const seryPrice = amountOf(numberIn(line.price))
      if (!line.name) badLines.push({ rowNum, reason: '缺少套系名称' })
      else if (seryPrice === undefined) badLines.push({ rowNum, reason: `套系“${line.name}”的价格不正确` })
      else if (!packages.where({ storeId, seryName: line.name }).length) {
        addPackage(call, storeId, { seryName: line.name, seryPrice })
        newCount++
      }
    }
    const report = importReport(`已导入${newCount}个新套系`, badLines)
    return badLines.length === lines.length ? refuse(report) : ok(null, report)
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
      ...(Object.fromEntries(Object.keys(importedFields).map((field) => [field, ''])) as ImportedOrder),
      storeId: 1,
      orderNum: `OLD${day(0).replaceAll('-', '')}01`,
      parentsName,
      babyName,
      classType: '儿童',
      source: '门店',
      paizhao: 'OK',
      chuxiu: 'OK',
      xuanpian: 'OK',
      jingxiu: 'OK',
      sheji: 'OK',
      kanshejie: 'OK',
      qujian: 'OK',
      jiedanren: '林晓',
      yuyueDate: day(0),
      paizhaoDate: day(5),
      xuanpianDate: day(12),
      kanshejiDate: day(30),
      qujianDate: day(45),
      seryName,
      seryPrice: String(price),
      zhekouhou: String(price),
      motherMobile: `1370571260${place}`,
    })
  })
}
