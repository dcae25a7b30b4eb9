import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  formErrors,
  opens,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import { financeScreens } from '../routes'
import { faultOfAmount } from './useWithdrawal'

const route = '/capitalAccount'

test.each([
  ['', '请输入正确的金额格式'],
  ['012', '请输入正确的金额格式'],
  ['1.234', '请输入正确的金额格式'],
  ['0', '输入金额不能小于2元、最大不能大于20000元'],
  ['1.99', '输入金额不能小于2元、最大不能大于20000元'],
  ['20000.01', '输入金额不能小于2元、最大不能大于20000元'],
  ['20000.02', '输入金额不能大于账户余额'],
  ['2', undefined],
  ['12.', undefined],
  ['20000', undefined],
])('of 20000.01 yuan, %j: %s', (typed, fault) => expect(faultOfAmount(typed, '20000.01')).toBe(fault))

const figure = (label: string) => {
  const found = [...document.querySelectorAll('.list-figure')].find(({ textContent }) => textContent.includes(label))
  return Number(found!.querySelector('b')!.textContent)
}

test('money leaves the account once: for two clicks, and for a second try after a lost answer', async () => {
  const { records, sent, told, hold, loseAnswer } = await openScreen(financeScreens, { route, keepsKeys: true })
  const [balance, frozen] = [figure('账户余额'), figure('提现中金额')]
  const booked = (cashAmount: number) => records.collection('withdrawals').where({ storeId: 1, cashAmount })
  async function fill(amount: string) {
    await press('提现')
    await type('提现金额', amount)
    await choose('提现账户', '工商银行 **** 4417 周慧敏')
  }

  await fill('123.45')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请输入短信验证码'])
  await press('获取验证码')
  expect(dialog()!.textContent).toContain('60秒再获取')
  await type('短信验证码', /：(\d{6})/.exec(told.at(-1)!)![1]!)
  const readRecords = hold('cashWithdrawal/list')
  const release = hold('cashWithdrawal')
  await press('确定')
  await type('提现金额', '999') // too late: the other amount is confirmed
  await readRecords()
  await press('确定')
  await release()
  expect(booked(123.45)).toHaveLength(1)
  expect(figure('账户余额')).toBeCloseTo(balance - 123.45)
  expect(figure('提现中金额')).toBeCloseTo(frozen + 123.45)

  const { phone } = sent<{ phone: string }>('cashWithdrawal')[0]!
  const code = (digits: string) => {
    records.collection('textCodes').insert({ phone, code: digits, expires: Date.now() + 60_000, misses: 0 })
    return type('短信验证码', digits)
  }
  await fill('66')
  await code('111111')
  loseAnswer('cashWithdrawal', 2)
  await press('确定')
  expect(dialog()).toBeDefined()
  await code('222222')
  await press('确定')
  expect(dialog()).toBeUndefined()
  expect(booked(66)).toHaveLength(1)

  await press('提现记录')
  expect(cellsOf('123.45')).toMatchObject({ 状态: '待审核', 操作: '' })
})

test('a withdrawal whose answer was lost is found, wherever a service lists it', async () => {
  const { answer, sent } = await openScreen(financeScreens, { route })
  const rows = Array.from({ length: 50 }, (_, id) => ({ id }))
  answer('cashWithdrawal/list', ({ data }) =>
    Response.json({ code: 1, data: { content: rows.slice(0, Number(data.pageSize)) } }),
  )
  answer('cashWithdrawal', () => {
    rows.push({ id: 50 })
    throw new TypeError('fetch failed')
  })
  await press('提现')
  await type('提现金额', '66')
  await choose('提现账户', '工商银行 **** 4417 周慧敏')
  await type('短信验证码', '111111')
  await press('确定')
  expect([dialog(), sent('cashWithdrawal')]).toEqual([undefined, [expect.anything()]])
})

test('a bank card is added with its branch, which can still be corrected; a card of another bank is not', async () => {
  const { records, sent } = await openScreen(financeScreens, { route })
  await press('添加提现账户')
  await opens('银行卡信息')
  await type('姓名', '周慧敏')
  await type('身份证号', '330102198001011234')
  await type('手机号', '13800000001')
  await type('卡号', '6217 0015 4000 9988776')
  await choose('银行名称', '工商银行')
  await press('下一步')
  expect(toasts()).toContain('银行卡号和所属银行名称不匹配')
  await choose('银行名称', '建设银行')
  await press('下一步')
  expect(field('开户行').disabled).toBe(true)
  await click(field('省市区'))
  for (const area of ['浙江省', '杭州市']) {
    await click([...document.querySelectorAll('.el-cascader-node')].find(({ textContent }) => textContent === area))
  }
  const saved = () => records.collection('payoutAccounts').where({ bankCard: '6217001540009988776' })
  await choose('开户行', '建设银行杭州市西湖区支行')
  await press('保存')
  await press('上一步')
  await choose('开户行', '建设银行杭州市滨江区支行')
  await press('保存')
  await press('上一步')
  await press('保存')
  await press('完成')
  expect(sent('money/bank/add')).toHaveLength(2)
  expect(saved()).toMatchObject([{ storeId: 1, bankSubbranch: '建设银行杭州市滨江区支行' }])
})

test('the operator decides on a withdrawal unless a colleague was faster', async () => {
  const { records } = await openScreen(financeScreens, { route, as: '平台运营' })
  const pending = records.collection('withdrawals').where({ cashStatus: 0 })
  const [first, second] = pending
  const rowFor = ({ cashAmount }: { cashAmount: number }) => rowOf(cashAmount.toFixed(2))
  await press('提现记录')

  records.collection('withdrawals').patch(first!.id, { cashStatus: 1, auditorId: first!.clerkId })
  await press('拒绝', rowFor(first!))
  await type('', '账号有误')
  await pressInBox('确定')
  expect(toasts().join()).toContain('记录刚刚有了变动')
  expect(cellsOf(first!.cashAmount.toFixed(2))).toMatchObject({ 状态: '提现处理中', 操作: '审核通过' })

  const reason = '户名 & 账号不符，相差 50%#1'
  await press('拒绝', rowFor(second!))
  await pressInBox('确定')
  await expect.poll(() => document.body.textContent).toContain('拒绝原因不能为空')
  await type('', reason)
  await pressInBox('确定')
  expect(records.collection('withdrawals').find(second!.id)).toMatchObject({ cashStatus: 2, refusalReasons: reason })
})
