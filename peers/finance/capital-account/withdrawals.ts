import { limits } from '../../../facts/limits'
import { cashStates } from '../../../facts/money'
import type { Withdrawal as ShownWithdrawal } from '../../../src/finance/capital-account/withdrawals.api'
import { isOperator, notAllowed, own } from '../../common/organisation/access'
import { takeTextCode, wrongTextCode } from '../../common/textCodes'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { amountOf, cents } from '../../kernel/money'
import { accountFigures } from './account'
import { capitalPage, masked } from './payoutAccounts'
import { blankDecision, type Withdrawal } from './records'

interface SentWithdrawal {
  cashAmount?: unknown
  cashAccountId?: unknown
  smsCode?: unknown
}

/** The code counts only from the store's own phone, whichever the request names. */
function withdraw(call: Call<SentWithdrawal>) {
  const { cashAmount, cashAccountId, smsCode } = call.body
  const amount = amountOf(cashAmount)
  if (amount === undefined) return refuse('请输入正确的金额格式')
  const { least, most } = limits.withdrawal
  if (amount < least || amount > most) return refuse(`输入金额不能小于${least}元、最大不能大于${most}元`)
  if (cents(amount) > cents(accountFigures(call, call.store.id).balanceFee)) return refuse('输入金额不能大于账户余额')
  const account = own(call, 'payoutAccounts', cashAccountId)
  if (!account) return refuse('请选择提现账户')
  if (!takeTextCode(call, call.store.telephone, smsCode)) return wrongTextCode()

  const { id, storeId, realName, bankName, bankCard, bankSubbranch } = account
  call.collection('withdrawals').insert({
    storeId,
    realName,
    bankName,
    bankCard,
    bankSubbranch,
    ...blankDecision,
    clerkId: call.clerk.id,
    cashAmount: amount,
    cashAccountId: id,
    cashStatus: cashStates.waiting,
    createTime: momentText(),
  })
  return ok(null, '提现申请已提交，请等待审核')
}

/** The operator settles those of all stores. */
function list(call: Call) {
  const { collection, store, body } = call
  const rows = (
    isOperator(call) ? collection('withdrawals').all() : collection('withdrawals').where({ storeId: store.id })
  )
    .toReversed()
    .map((withdrawal) => ({
      ...withdrawal,
      bankCard: masked(withdrawal.bankCard),
      storeName: collection('stores').find(withdrawal.storeId)?.name ?? '',
      clerkName: collection('clerks').find(withdrawal.clerkId)?.name ?? '',
    }))
  const found = filterRows(rows, body, {
    storeName: (row, name: string) => mentions(name, row.storeName),
    cashStatus: true,
  })
  return ok(
    pageOf(
      found.filter(({ createTime }) =>
        isWithin(createTime, body.cashStartTime, body.cashEndTime),
      ) satisfies ShownWithdrawal[],
      body,
    ),
  )
}

const decisions: Record<string, { cashStatus: number; words: string } | undefined> = {
  1: { cashStatus: cashStates.underWay, words: '审核通过' },
  2: { cashStatus: cashStates.refused, words: '已拒绝提现' },
}

const nameOf = ({ collection }: Call, { auditorId }: Readonly<Withdrawal>) => collection('clerks').find(auditorId)?.name

function decide(call: Call) {
  if (!isOperator(call)) return notAllowed()
  const { status = '', cashId, refusalReasons = '' } = call.query
  const decision = decisions[status]
  const withdrawal = call.collection('withdrawals').find(cashId)
  if (!withdrawal || !decision) return refuse('该提现申请不存在')
  if (withdrawal.cashStatus !== cashStates.waiting) {
    return refuse(`该提现申请已由${nameOf(call, withdrawal) ?? '他人'}审核，不能重复审核`)
  }
  const isRefusal = decision.cashStatus === cashStates.refused
  if (isRefusal && !refusalReasons.trim()) return refuse('拒绝原因不能为空')
  call.collection('withdrawals').patch(withdrawal.id, {
    cashStatus: decision.cashStatus,
    refusalReasons: isRefusal ? refusalReasons : '',
    auditorId: call.clerk.id,
    auditTime: momentText(),
  })
  return ok(null, decision.words)
}

export const withdrawalEndpoints = [
  route<SentWithdrawal>('post', 'sorvane/cash/cashWithdrawal', capitalPage, withdraw),
  route('post', 'sorvane/cash/cashWithdrawal/list', capitalPage, list),
  route('get', 'sorvane/cash/verify', capitalPage, decide),
]
