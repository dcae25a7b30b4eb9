import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { bankAreas, bankOptions, branchesIn, checkCard } from './banks'
import type { PayoutAccount } from './records'

export const capitalPage = '/capitalAccount'

/** Enough to know a card, a phone or a mail address by. */
export const masked = (account: string) =>
  account.includes('@') ? account.replace(/(?<=^.{2}).*(?=@)/, '****') : `**** ${account.slice(-4)}`

const blankAccount = { type: '1', realName: '', bankName: '', bankCard: '', bankSubbranch: '' }

/** An account that is there already takes the new details: its branch was corrected, or an answer got lost. */
function save(call: Call) {
  const { realName, bankCard, ...details } = saveForm(call.body, blankAccount)
  if (!realName || !bankCard) return refuse('请填写完整的账户信息')
  const isAlipay = details.type === '0'
  if (!isAlipay && checkCard(bankCard)?.bank_name !== details.bankName) return refuse('银行卡号和所属银行名称不匹配')
  if (!isAlipay && !details.bankSubbranch) return refuse('请选择开户行')
  const fields = isAlipay ? { ...details, bankName: '支付宝', bankSubbranch: '' } : details
  const key = { storeId: call.store.id, bankCard }
  call
    .collection('payoutAccounts')
    .upsert(key, { ...fields, realName } satisfies Omit<PayoutAccount, 'id' | keyof typeof key>)
  return ok(null, '提现账户添加成功')
}

const path = 'sorvane/money'

export const payoutAccountEndpoints = [
  route('get', `${path}/bank/list`, capitalPage, ({ collection, store }) =>
    ok(
      collection('payoutAccounts')
        .where({ storeId: store.id })
        .map((account) => ({ ...account, bankCard: masked(account.bankCard) })),
    ),
  ),
  route('get', `${path}/wxBank/list`, capitalPage, () => ok(bankOptions)),
  route('post', `${path}/bank/check`, capitalPage, ({ body }) => {
    const card = checkCard(body.bankCard)
    return card ? ok(card) : refuse('银行卡号不正确，或暂不支持该银行')
  }),
  route('get', `${path}/bank/subbranch`, capitalPage, ({ query }) =>
    ok(branchesIn(query.bankName ?? '', query.province, query.city)),
  ),
  route('post', `${path}/bank/add`, capitalPage, save),
  route('get', 'sorvane/AreaInfo/bank', capitalPage, () => ok(bankAreas)),
]
