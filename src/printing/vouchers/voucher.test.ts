import { expect, test } from 'vitest'
import { dialog, press, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { StoreForm } from '../storeForms'
import type { VoucherFlow, VoucherRecord } from './voucher.api'
import Voucher from './Voucher.vue'
import { voucherTexts, type VoucherKind } from './voucherKinds'

const record: VoucherRecord = {
  orderNum: 'D7',
  dateOfPrinting: '2026/05/01 10:00',
  receivables: 1000,
  received: 600.5,
  arrears: 399.5,
  clerkName: '门市甲',
}
const flow = (status: number, more: Partial<VoucherFlow> = {}): VoucherFlow => ({
  id: 1,
  status: String(status),
  cancelStatus: 0,
  received: 100,
  serialNumber: 'SK1',
  payMethod: '现金',
  clerkName: '收款乙',
  ...more,
})
const write = (kind: VoucherKind, flows: VoucherFlow[], store: StoreForm = {}, isListRow = false) =>
  voucherTexts(kind, { ...record, flows }, { store, isListRow })

test('a payment voucher has three rows, and names the order when they are full', () => {
  const two = write('payment', [flow(1, { collectionType: '中期全款', serviceNames: ['跟妆', '外景'] }), flow(17)])
  expect(two.headings.map(({ right }) => right)).toEqual([['NO：SK1'], [], ['打印日期：2026年05月01日']])
  expect(two.rows.map((cells) => cells.slice(1))).toEqual([
    ['中期全款 跟妆,外景', '100', '现金', '收款乙'],
    [' ', '-100', '现金', '收款乙'],
    ['', '', '', ''],
  ])
  expect(two.totals).toEqual([
    ['付款情况', '应付：1000', '实付：600.5', '欠款：399.5'],
    ['合计人民币(大写)：陆佰元伍角零分'],
  ])
  expect(write('payment', [flow(1), flow(2), flow(3)]).headings[0]!.right).toEqual(['订单号：D7'])
})

const voided = { cancelStatus: 1 }
test.each<[VoucherKind, boolean, VoucherFlow[], string]>([
  ['payment', false, [flow(16, voided), flow(19, voided)], '退款金额：100'],
  ['payment', false, [flow(17, { received: 0.1 }), flow(18, { received: '0.2' })], '退款金额：0.3'],
  ['payment', false, [flow(17, { received: '100.10' }), flow(18, { received: '100.10' })], '退款金额：200.20'],
  ['payment', false, [flow(17, { cancelStatus: null }), flow(6, { cancelStatus: null })], '退款金额：100'],
  ['otherIncome', false, [flow(19), flow(19, voided)], '退款金额：100'],
  ['otherIncome', false, [flow(17)], '应付：1000'],
  ['otherIncome', true, [flow(17)], '退款金额：100'],
  ['recharge', false, [flow(6)], '实付：600.5'],
])('which vouchers are refunds, and what counts in them: %s, %#', (kind, isListRow, flows, total) => {
  const { totals, columns } = write(kind, flows, {}, isListRow)
  expect(totals[0]![1]).toBe(total)
  expect(columns[0]!.title).toBe(total.startsWith('退款') ? '退款日期' : '收款日期')
})

test('expenses have a sixth column; recharges name their kind; stores keep what is their own', () => {
  const expense = flow(12, {
    collectionType: '支出',
    categoryName: '其他支出',
    categoryName3: '水电',
    serviceNames: ['无'],
  })
  const { columns, rows } = write('otherIncome', [expense])
  expect(columns.map(({ width }) => width)).toEqual([18, 18, 16, 16, 16, 16])
  expect(rows[0]!.slice(1)).toEqual(['支出 水电', '100', '现金', '', '其他支出'])

  const recharges = write('recharge', [flow(4), flow(6, { saleName: '销售丙' }), flow(9, { payMethod: '' })])
  expect(recharges.rows.map((cells) => cells.slice(1).join())).toEqual([
    '会员充值,100,现金,门市甲',
    '会员退款,100,现金,销售丙',
    ',100,,',
  ])

  const own = { arrearsLabel: '尾款', hasTotalsApart: true, namesTakerAsSeller: true }
  const looks = (['payment', 'otherIncome'] as const).map((kind) => write(kind, [flow(1, { saleName: '销售丙' })], own))
  expect(looks.map((texts) => [texts.totals[0]![3], texts.totalsStand, texts.rows[0]![4]])).toEqual([
    ['尾款：399.5', 'asLines', '销售丙'],
    ['欠款：399.5', 'inOwnTable', '收款乙'],
  ])
})

test('a voucher that was refused can be loaded again, and only then printed', async () => {
  const { refuse, records } = openStudio()
  const allow = refuse('smallTriptych', '服务繁忙')
  const paid = records.collection('flows').where({ storeId: 1, status: 7 })[0]!
  await openScreen(Voucher, { props: { kind: 'payment', ids: [paid.id] } })
  const printButton = () => document.querySelector<HTMLButtonElement>('.el-dialog__footer .el-button--primary')!
  expect([toasts(), printButton().disabled]).toEqual([['服务繁忙'], true])

  allow()
  await press('重新加载')
  expect(dialog()!.textContent).toContain(`NO：${paid.serialNumber}`)
  expect(dialog()!.textContent).toContain(`实付：${paid.received.toFixed(2)}`)
  expect(printButton().disabled).toBe(false)
})
