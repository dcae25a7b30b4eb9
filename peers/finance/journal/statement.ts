import { sheetOf } from '../../common/sheets'
import type { MoneyLine } from '../../figures/money'
import { today } from '../../kernel/days'
import { ok, type Call } from '../../kernel/endpoint'
import { cents, yuan } from '../../kernel/money'
import { addArchive } from '../../printing/archives/addArchive'
import { journalRow, type JournalRow } from './rows'

/** By `type`: the part of a moment that names its day, month or year. */
const lengths: Record<string, number | undefined> = { 0: 10, 1: 7, 2: 4 }
const byDay = '0'

/** The rows of a statement: each flow, or the sums of a day, month or year by kind, of a day also by method. */
export function statementRows(call: Call<{ type?: unknown }>, lines: readonly MoneyLine[]): Partial<JournalRow>[] {
  const type = String(call.body.type ?? '')
  const length = lengths[type]
  const rows = lines.map((line) => journalRow(call, line))
  if (!length) return rows
  const sums = new Map<string, Partial<JournalRow>>()
  for (const { collectedTime, collectedType, typeAmount, payMethod, amountCollected } of rows) {
    const method = type === byDay ? payMethod : ''
    const time = collectedTime.slice(0, length)
    const key = [time, collectedType, typeAmount, method].join('|')
    const sum = yuan(cents(sums.get(key)?.amountCollected) + cents(amountCollected))
    sums.set(key, { collectedTime: time, collectedType, typeAmount, payMethod: method, amountCollected: sum })
  }
  return [...sums.values()]
}

const columns = [
  { field: 'tradId', label: '流水号' },
  { field: 'amountCollected', label: '金额(实收)' },
  { field: 'payMethod', label: '收款方式' },
  { field: 'typeAmount', label: '收入/支出' },
  { field: 'collectedTime', label: '收款时间' },
  { field: 'collectedType', label: '收款类型' },
  { field: 'seryName', label: '套系名称' },
  { field: 'orderNum', label: '订单号' },
  { field: 'customerName', label: '客户姓名' },
  { field: 'customerMobile', label: '客户电话' },
  { field: 'clerkName', label: '对应门市' },
  { field: 'payee', label: '收款人' },
]

/** Packs a statement for the user's export page. */
export async function exportStatement(call: Call<{ type?: unknown }>, lines: readonly MoneyLine[]) {
  const type = '财务报表'
  const sheet = await sheetOf(type, columns, statementRows(call, lines))
  const owner = { storeId: call.store.id, clerkId: call.clerk.id }
  await addArchive(call, call.services.files, { ...owner, type, zipName: `${type}-${today()}.zip`, keywords: [] }, [
    { name: sheet.name, bytes: Buffer.from(await sheet.arrayBuffer()) },
  ])
  return ok()
}
