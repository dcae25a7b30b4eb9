/** One auditor's word on a flow; the flow itself has the last state. */
export interface FlowAudit {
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
