import { auditStates } from '../../../facts/money'
import { holdersOf } from '../../common/organisation/access'
import { picture } from '../../demo-files'
import { today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { noteAudit } from './records'

/** Of today's payments one has passed its audit and one hasn't; one brings four pictures along. */
export function seedAudits(studio: Studio) {
  const { collection } = studio
  const [storeId] = collection('stores')
    .all()
    .map(({ id }) => id)
  const [auditor] = holdersOf(studio, storeId!, 'dailyfinance_examine')
  const paid = collection('flows')
    .where({ storeId })
    .filter(({ paymentTime, returned }) => paymentTime >= today() && !returned)
  const [passed, rejected, pictured] = paid.toSorted((one, other) => (one.paymentTime < other.paymentTime ? -1 : 1))
  const audits = [
    { flow: passed, auditStatus: auditStates.passed, auditRemark: '' },
    { flow: rejected, auditStatus: auditStates.rejected, auditRemark: '与刷卡单金额不符' },
  ]
  for (const { flow, auditStatus, auditRemark } of auditor ? audits : []) {
    if (!flow) continue
    const { id: clerkId, name: clerkName } = auditor!
    const auditTime = flow.paymentTime
    noteAudit(studio, { flowId: flow.id, auditStatus, auditRemark, clerkId, clerkName, auditTime })
  }
  const slips = ['刷卡单', '转账截图', '收据', '合同'].map((name) => picture('print', name))
  if (pictured) collection('flows').patch(pictured.id, { imgUrl: slips.join(';') })
}
