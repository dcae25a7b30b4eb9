import type { LeadReasons, Reason, StaffReasonRow } from '../../../src/reports/lead-analysis/reasons/reasons.api'
import { reasonsIn, type LeadReason } from '../../figures/leads'
import { periodOf } from '../../figures/query'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy } from '../../kernel/lists'
import { spreadsheet } from '../../kernel/spreadsheet'
import { askedLeads, sorted } from './query'

const page = '/reasonAnalysis'

/** The reasons that were given in the period, customer by customer. */
const askedReasons = (call: Call) => {
  const period = periodOf(call.body)
  return askedLeads(call)
    .map((lead) => reasonsIn(period, lead))
    .filter((reasons) => reasons.length)
}

const nameOf = ({ collection }: Call, clerkId: number) => collection('clerks').find(clerkId)?.name ?? '系统'
const byCount = (one: { customerNum: number }, other: { customerNum: number }) => other.customerNum - one.customerNum

/** The most frequent first, as the staff behind each. */
const ranked = (call: Call, reasons: readonly LeadReason[]): Reason[] =>
  [...groupBy(reasons, ({ name }) => name)]
    .map(([reasonName, given]) => ({
      reasonName,
      customerNum: given.length,
      clerkDataAnalyseList: [...groupBy(given, ({ clerkId }) => clerkId)]
        .map(([id, theirs]) => ({ id, clerkName: nameOf(call, id), customerNum: theirs.length }))
        .toSorted(byCount),
    }))
    .toSorted(byCount)

function reasonFigures(call: Call): LeadReasons {
  const customers = askedReasons(call)
  const ofKind = (kind: LeadReason['kind']) => customers.flat().filter((reason) => reason.kind === kind)
  const invalid = ofKind('invalid')
  const lost = ofKind('lost')
  const undecided = ofKind('undecided')
  return {
    totalReasonCustomerNum: customers.length,
    invalidCustomerNum: invalid.length,
    lossCustomerNum: lost.length,
    uncertainCustomerNum: undecided.length,
    invalidCustomerReasonList: ranked(call, invalid),
    lossCustomerReasonList: ranked(call, lost),
    uncertainCustomerReasonList: ranked(call, undecided),
  }
}

function staffRows(call: Call): StaffReasonRow[] {
  const given = askedReasons(call).flatMap((reasons, customer) => reasons.map((reason) => ({ ...reason, customer })))
  const rows = [...groupBy(given, ({ clerkId }) => clerkId)].map(([id, theirs]) => {
    const ofKind = (wanted: LeadReason['kind']) => theirs.filter(({ kind }) => kind === wanted).length
    return {
      id,
      clerkName: nameOf(call, id),
      customerNum: new Set(theirs.map(({ customer }) => customer)).size,
      invalidCustomerNum: ofKind('invalid'),
      lossCustomerNum: ofKind('lost'),
      uncertainCustomerNum: ofKind('undecided'),
    }
  })
  return sorted(call, rows.toSorted(byCount))
}

export const reasonEndpoints = [
  route('post', 'analyse/reason/list/customer', page, (call) => ok(reasonFigures(call))),
  route('post', 'analyse/clerk/list/reason', page, (call) => ok(staffRows(call))),
  route('post', 'analyse/clerk/list/reason/export', page, (call) =>
    spreadsheet([
      ['人员', '总计/人', '无效/人', '流失/人', '进店未定/人'],
      ...staffRows(call).map(({ id: _id, ...cells }) => Object.values(cells)),
    ]),
  ),
]
