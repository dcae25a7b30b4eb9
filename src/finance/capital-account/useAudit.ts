import { asSeen, exportList, runAction, type List } from '@/core/blocks'
import { askText, toast } from '@/core/feedback'
import { loadStatement } from './account.api'
import { approve, refuse, type Withdrawal } from './withdrawals.api'

const judged = ({ cashStatus, cashAmount, cashAccountId, bankSubbranch }: Withdrawal) => [
  cashStatus,
  cashAmount,
  cashAccountId,
  bankSubbranch,
]

/** What the operator decides on a withdrawal. `reload` shows what has become of it, also when a colleague was faster. */
export function useAudit(list: List<Withdrawal>, reload: () => Promise<unknown>) {
  const approveRow = (row: Withdrawal) =>
    runAction({
      ask: '此操作将同意提现, 是否继续?',
      declinedText: '已取消',
      send: asSeen(list, [row], judged, () => approve(row.id).finally(reload)),
      okText: true,
    })

  async function refuseRow(row: Withdrawal) {
    const send = asSeen(list, [row], judged, (reason: string) => refuse(row.id, reason).finally(reload))
    const check = (reason: string) => reason.trim() !== '' || '拒绝原因不能为空'
    const reason = await askText('请输入拒绝提现原因', check, { title: '原因' })
    if (reason === undefined) return void toast.info('取消输入')
    await runAction({ send: () => send(reason), okText: true })
  }

  const downloadStatement = ({ storeId }: Withdrawal) =>
    exportList({ kind: 'address', send: () => loadStatement(storeId) })

  return { approveRow, refuseRow, downloadStatement }
}
