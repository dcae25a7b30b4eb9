import { reactive } from 'vue'
import { signedInUser } from '@/common/session'
import { runAction, useCodeWait, useFormDialog, useList, useSingleSave } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { limits } from '@facts/limits'
import { loadPayoutAccounts } from './payoutAccounts.api'
import {
  blankWithdrawalQuery,
  loadWithdrawals,
  sendTextCode,
  withdraw,
  type Withdrawal,
  type WithdrawalForm,
} from './withdrawals.api'

/** What is wrong with an amount as it was typed; a balance that isn't known limits nothing here. */
export function faultOfAmount(typed: string, balance: number | string = Infinity) {
  if (!/^(0|[1-9]\d*)(\.\d{0,2})?$/.test(typed)) return '请输入正确的金额格式'
  const amount = Number(typed)
  if (amount > Number(balance)) return '输入金额不能大于账户余额'
  const { least, most } = limits.withdrawal
  if (amount < least || amount > most) return `输入金额不能小于${least}元、最大不能大于${most}元`
  return undefined
}

type Wanted = Pick<WithdrawalForm, 'cashAmount' | 'cashAccountId'>

/** What the records don't tell speaks for none of them: in doubt the money has left already. */
function isSame(row: Withdrawal, { cashAmount, cashAccountId }: Wanted) {
  const { storeId, clerkId } = signedInUser()
  const own = { storeId, clerkId, cashAccountId, cashAmount: Number(cashAmount) }
  return Object.entries(own).every(([field, value]) => {
    const told = row[field as keyof typeof own]
    return told === undefined || told === null || Number(told) === Number(value)
  })
}

/** Takes money out of the account, once however often it is asked for. `changed` runs when a withdrawal is known of. */
export function useWithdrawal(balance: () => number | string | undefined, changed: () => unknown) {
  /** Goes on behind a closed dialog. */
  const codeWait = useCodeWait()
  async function sendCode() {
    codeWait.start()
    await runAction({ send: () => sendTextCode(dialog.form.phone), okText: true })
  }
  const loadAll = async () =>
    mapData(
      await loadWithdrawals({ ...blankWithdrawalQuery(), pageNumber: 1, pageSize: 9999 }),
      ({ content }) => content,
    )
  // the code is no part of it: after a lost answer the user asks for a new one
  const single = useSingleSave<Wanted, unknown, Withdrawal>({
    load: loadAll,
    idOf: ({ id }) => id,
    isSame,
    answerOf: () => null,
    isMoney: true,
  })

  const dialog = useFormDialog<WithdrawalForm>({
    blank: () => ({ cashAmount: '', cashAccountId: '', smsCode: '', phone: signedInUser().storePhone }),
    rules: {
      cashAmount: {
        required: true,
        validator: (_rule, typed: string, callback) => callback(faultOfAmount(typed, balance())),
        trigger: 'blur',
      },
      cashAccountId: required('请选择提现账户', 'change'),
      smsCode: required('请输入短信验证码'),
    },
    async save(form) {
      const confirmed = { ...form } // the fields can still be typed into
      const { cashAmount, cashAccountId } = confirmed
      const result = await single.save({ cashAmount, cashAccountId }, () => withdraw(confirmed))
      if (!result.ok && result.why === 'refused') void changed() // a colleague has taken the money
      return result
    },
    saved: changed,
  })
  const accounts = useList(loadPayoutAccounts, { when: () => dialog.visible })

  return reactive({ dialog, accounts, codeWait, sendCode })
}

export type WithdrawalState = ReturnType<typeof useWithdrawal>
