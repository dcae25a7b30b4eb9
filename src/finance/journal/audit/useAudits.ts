import { asSeen, useAnswer, type PagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { JournalFlow } from '../journal.api'
import { auditFlow, auditFlows, takenBack, verdicts, type Verdict } from './audit.api'

/** The money, where it came from, and what others have said of it. */
const judged = (flow: JournalFlow) => [
  flow.auditStatus,
  flow.amountCollected,
  flow.typeAmount,
  flow.payMethod,
  flow.collectedTime,
  flow.payee,
  flow.orderNum,
  flow.customerName,
  flow.categoryName3 ?? flow.categoryName2,
  flow.remark,
]

/** What an auditor does with flows. A remark that wasn't sent waits for the next look at its flow. */
export function useAudits(list: Pick<PagedList<JournalFlow>, 'rows' | 'failed' | 'reload' | 'refresh' | 'beside'>) {
  const askVerdict = useAnswer(() => import('./AuditDialog.vue'))
  const showLog = useAnswer(() => import('./AuditLog.vue'))

  /** The choice made last stands first the next time. */
  const last: Record<'one' | 'several', Verdict['auditStatus']> = {
    one: verdicts.codes.passed,
    several: verdicts.codes.passed,
  }
  const remarks = new Map<number, string>()

  /** What was meant for all of them, and for no others. */
  function remarkFor(ids: readonly number[]) {
    const [first = '', ...others] = new Set(ids.map((id) => remarks.get(id) ?? ''))
    return others.length ? '' : first
  }

  async function decide(flow: JournalFlow, title: string, auditStatus: Verdict['auditStatus']) {
    const isSaved = await askVerdict({
      title,
      verdict: { auditStatus, auditRemark: remarks.get(flow.id) ?? '' },
      okText: '成功',
      save: asSeen(list, [flow], judged, (verdict: Verdict) => auditFlow(flow, verdict)),
      keep(verdict) {
        remarks.set(flow.id, verdict.auditRemark)
        if (verdict.auditStatus) last.one = verdict.auditStatus
      },
    })
    if (!isSaved) return
    remarks.delete(flow.id)
    await list.reload()
  }

  return {
    audit: (flow: JournalFlow) => decide(flow, '审核', last.one),
    takeBack: (flow: JournalFlow) => decide(flow, '撤销审核', takenBack),
    showLog: ({ id }: JournalFlow) => showLog({ flowId: id }),
    async auditAll(flows: readonly JournalFlow[]) {
      if (!flows.length) return void toast.warning('请选择订单')
      const ids = [...new Set(flows.map(({ id }) => id))]
      const isSaved = await askVerdict({
        title: `批量审核（${ids.length}条）`,
        verdict: { auditStatus: last.several, auditRemark: remarkFor(ids) },
        okText: '批量审核成功',
        save: asSeen(list, flows, judged, (verdict: Verdict) => auditFlows(ids, verdict)),
        keep({ auditStatus, auditRemark }) {
          last.several = auditStatus
          for (const id of ids) remarks.set(id, auditRemark)
        },
      })
      if (!isSaved) return
      for (const id of ids) remarks.delete(id)
      await list.reload()
    },
  }
}
