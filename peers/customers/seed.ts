import { customerStages, validities } from '../../facts/customers'
import { uselessTypes, type StoredCustomer } from '../common/customers/customer'
import type { Studio } from '../kernel/records'
import { noteFollowUp } from './addCustomer'
import { addDemoCustomer, colleague, inTurn, momentAt, pastMoment } from './demoPeople'
import { seedCustomerChoices } from './seedChoices'

const calls = [
  '电话已接通，想先看看样片，已加微信发送。',
  '客户关心周末档期和服装数量，已介绍本月活动。',
  '在比较两家店，周末有空可以到店看看。',
  '家里老人也想一起拍，问了加人的费用。',
]

/** Where enquiries stand, and how many of each a large store has. */
const situations = {
  new: 8,
  overdue: 4,
  dueToday: 5,
  later: 5,
  unallotted: 5,
  audit: 2,
  reserved: 6,
  arrived: 3,
  undecided: 3,
  useless: 4,
  highSeas: 4,
}
type Situation = keyof typeof situations

function fieldsOf(studio: Studio, storeId: number, situation: Situation, turn: number): Partial<StoredCustomer> {
  const isFresh = situation === 'new' || situation === 'unallotted'
  const createTime = pastMoment(isFresh ? 0 : -3 - (turn % 20), `${10 + (turn % 8)}:${10 + (turn % 50)}`)
  const staff = (role: '店长' | '前台' | '网销' | '门市') => colleague(studio, storeId, role, turn).clerkId
  // The list begins with one's own customers of today, so each demo account has some.
  const owner = staff(inTurn(['店长', '前台', '前台', '店长', '网销'] as const, turn))
  const invited = { createTime, exploiterId: owner, netSalesId: owner, netSalesTime: createTime }
  const states = studio.collection('communicateStates').where({ storeId })
  const contactTime = pastMoment(-1 - (turn % 2), '15:20')
  const called = {
    ...invited,
    contactTime,
    updateTime: contactTime,
    validStatus: validities.valid,
    mobileStatus: inTurn(states.slice(0, 2), turn).id,
  }
  const inStore = { ...called, stage: customerStages.store, clerkId: staff('门市'), clerkTime: contactTime }
  const visit = (days: number) => ({
    arrivalTime: pastMoment(days, '10:30'),
    firstArrivalTime: pastMoment(days, '10:30'),
  })
  const isLost = turn % 2 === 1
  const bySituation: Record<Situation, Partial<StoredCustomer>> = {
    new: invited,
    overdue: { ...called, followTime: momentAt(-1, '10:00') },
    dueToday: { ...called, followTime: momentAt(0, '18:00') },
    later: { ...(turn % 2 ? inStore : called), followTime: momentAt(2 + (turn % 6), '10:00') },
    unallotted: { createTime, exploiterId: owner },
    audit: called,
    reserved: { ...inStore, firstStatusCode: 'RESERVED', appointmentTime: momentAt(turn % 3, '14:00') },
    arrived: { ...inStore, ...visit(0), firstStatusCode: 'ARRIVAL' },
    undecided: {
      ...inStore,
      ...visit(-1),
      firstStatusCode: 'UNCERTAIN',
      uncertainCause: '要和家人商量',
      followTime: momentAt(1, '11:00'),
    },
    useless: {
      ...called,
      firstStatusCode: 'USELESS',
      validStatus: validities.useless,
      uselessType: isLost ? uselessTypes.lost : uselessTypes.invalid,
      uselessReason: isLost ? '已在别家拍摄' : '空号错号',
    },
    highSeas: { ...called, netSalesId: 0, netSalesTime: '', seasTime: contactTime },
  }
  return bySituation[situation]
}

/** Why somebody in this situation doesn't book. */
function reasonOf({ firstStatusCode, uselessType, uselessReason, uncertainCause }: Readonly<StoredCustomer>) {
  if (firstStatusCode === 'UNCERTAIN') return { kind: 'undecided', name: uncertainCause } as const
  const kind = uselessType === uselessTypes.invalid ? 'invalid' : 'lost'
  return firstStatusCode === 'USELESS' ? ({ kind, name: uselessReason } as const) : undefined
}

function addEnquiries(studio: Studio, storeId: number, share: number, kinds: number[]) {
  for (const [situation, count] of Object.entries(situations) as [Situation, number][]) {
    for (let made = 0; made < Math.round(count * share); made++) {
      const turn = studio.collection('customers').all().length
      const customer = addDemoCustomer(
        studio,
        storeId,
        turn,
        inTurn(kinds, turn),
        fieldsOf(studio, storeId, situation, turn),
      )
      const step = { customerId: customer.id, clerkId: customer.exploiterId, time: customer.contactTime }
      if (customer.contactTime) {
        const reason = reasonOf(customer)
        const told = { text: inTurn(calls, turn), ...(reason && { reason }) }
        noteFollowUp(studio, { ...step, action: '继续跟进', operator: 2, operationType: 2, ...told })
      }
      if (situation !== 'audit') continue
      studio.collection('audits').insert({
        ...step,
        kind: 'useless',
        remark: '打了三次都说已经订了别家。',
        change: {
          firstStatusCode: 'USELESS',
          validStatus: validities.useless,
          uselessType: uselessTypes.lost,
          uselessReason: '已在别家拍摄',
        },
        result: 'waiting',
      })
    }
  }
}

export function seedCustomers(studio: Studio) {
  for (const storeId of [1, 2, 3]) seedCustomerChoices(studio, storeId)
  addEnquiries(studio, 1, 1, [0, 0, 2, 0, 6, 5])
  addEnquiries(studio, 2, 0.4, [1, 1, 3])
  addEnquiries(studio, 3, 0.15, [0, 6])

  // the same people once more, who came by WeChat
  const { collection } = studio
  for (const { name, wechatNumber, exploiterId } of collection('customers').where({ storeId: 1 }).slice(1, 3)) {
    const turn = collection('customers').all().length
    const fields = { ...fieldsOf(studio, 1, 'new', turn), exploiterId, netSalesId: exploiterId }
    addDemoCustomer(studio, 1, turn, 0, { ...fields, name, mobile: '', wechatNumber: `${wechatNumber}_2` })
  }

  const crew = (turn: number) => ({
    photographerId: colleague(studio, 1, '摄影师', turn + 1).clerkId,
    dresserId: '' as const,
    guidanceId: colleague(studio, 1, '引导师', turn).clerkId,
    beginnerId: colleague(studio, 1, '初修师', turn).clerkId,
    selectId: colleague(studio, 1, '选片师', turn).clerkId,
    refinerId: '' as const,
    designerId: '' as const,
  })
  ;['向日葵上门组', '小海豚上门组'].forEach((teamName, turn) =>
    collection('doorTeams').insert({ storeId: 1, teamName, isUsing: 1, ...crew(turn) }),
  )
}
