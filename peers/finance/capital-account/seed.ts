import { cashStates } from '../../../facts/money'
import { operatorStoreId } from '../../common/organisation/records'
import { colleague, pastMoment } from '../../customers/demoPeople'
import type { Studio } from '../../kernel/records'
import { blankDecision, type Withdrawal } from './records'

const accounts = [
  [1, '1', '周慧敏', '工商银行', '6222021202013584417', '工商银行杭州市上城区支行'],
  [1, '0', '周慧敏', '支付宝', 'huimin@chenguang.example', ''],
  [2, '1', '梁静怡', '建设银行', '6217001540008126630', '建设银行杭州市西湖区支行'],
] as const

const { waiting, underWay, refused, arrived, failed } = cashStates
/** By the place of the account, the oldest first. */
const withdrawals: [account: number, days: number, cashAmount: number, fields: Partial<Withdrawal>][] = [
  [0, -40, 1200, { cashStatus: arrived }],
  [2, -30, 600, { cashStatus: arrived }],
  [0, -21, 800, { cashStatus: refused, refusalReasons: '收款人与营业执照法人不一致，请核对后重新申请' }],
  [1, -12, 500, { cashStatus: failed, wxRefusalReasons: '收款账户姓名校验未通过' }],
  [0, -2, 600, { cashStatus: underWay }],
  [2, -1, 300.5, { cashStatus: waiting }],
  [1, -1, 200, { cashStatus: waiting }],
]

export function seedCapitalAccounts(studio: Studio) {
  const { collection } = studio
  const known = accounts.map(([storeId, type, realName, bankName, bankCard, bankSubbranch]) =>
    collection('payoutAccounts').insert({ storeId, type, realName, bankName, bankCard, bankSubbranch }),
  )
  for (const [place, days, cashAmount, fields] of withdrawals) {
    const { id, type: _, ...account } = known[place]!
    const isDecided = fields.cashStatus !== waiting
    collection('withdrawals').insert({
      ...account,
      ...blankDecision,
      cashStatus: waiting,
      clerkId: colleague(studio, account.storeId, '财务').clerkId,
      cashAccountId: id,
      cashAmount,
      createTime: pastMoment(days, '10:20'),
      ...(isDecided && {
        auditorId: colleague(studio, operatorStoreId, '平台运营').clerkId,
        auditTime: pastMoment(days, '15:40'),
      }),
      ...fields,
    })
  }
}
