import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** One auditor's word on a flow; the flow itself has the last state. */
interface FlowAudit {
  id: number
  flowId: number
  auditStatus: number
  auditRemark: string
  clerkId: number
  clerkName: string
  auditTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    flowAudits: FlowAudit
  }
}

type Word = Omit<FlowAudit, 'id' | 'auditTime'> & Partial<Pick<FlowAudit, 'auditTime'>>

/** Whoever audits last decides; the log keeps what each of them said. */
export function noteAudit({ collection }: Studio, { auditTime = momentText(), ...word }: Word) {
  collection('flows').patch(word.flowId, { auditStatus: word.auditStatus })
  collection('flowAudits').insert({ ...word, auditTime })
}

/** The newest first. */
export const auditsOf = ({ collection }: Studio, flowId: number) =>
  collection('flowAudits').where({ flowId }).toReversed()
