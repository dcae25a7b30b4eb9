import { validities } from '../../facts/customers'
import { uselessTypes, type FollowUp } from '../common/customers/customer'
import { noteFollowUp } from '../customers/addCustomer'
import { crmDictTypes } from '../customers/choices'
import { addDemoCustomer, colleague, inTurn, pastMoment } from '../customers/demoPeople'
import { daysBetween, today } from '../kernel/days'
import type { Studio } from '../kernel/records'

const statuses = { invalid: 'USELESS', lost: 'USELESS', undecided: 'UNCERTAIN' } as const
type Kind = Required<FollowUp>['reason']['kind']

const visit = (time: string) => ({ appointmentTime: time, arrivalTime: time, firstArrivalTime: time })

/** Partners through whom customers come, beside the channels that every store begins with. */
function addPartners({ collection }: Studio, storeId: number) {
  const [place] = collection('channels').where({ storeId, channelName: '异业合作' })
  for (const channelName of place ? ['妇产医院', '合作学校'] : []) {
    collection('channels').insert({ ...place!, id: undefined, channelName, sort: Number(place!.sort) + 1 })
  }
}

/**
 * Enquiries since January of last year that came to nothing, until today. Like the finished orders of those years they are
 * too many for every test.
 */
export function addLostLeads(studio: Studio) {
  const days = daysBetween(`${Number(today().slice(0, 4)) - 1}-01-05`, today()).length
  for (const { id: storeId } of studio.collection('stores').all()) {
    if (!studio.collection('packages').where({ storeId }).length) continue
    addPartners(studio, storeId)
    loseLeads(studio, storeId, days, 2)
  }
}

/** Enquiries of one store that came to nothing: one every `step` days, for so many days until today. */
export function loseLeads(studio: Studio, storeId: number, days: number, step: number) {
  const { collection } = studio
  const namesOf = (type: number) =>
    collection('crmDicts')
      .where({ storeId, type, status: 1 })
      .map(({ dictName }) => dictName)
  const names = {
    invalid: namesOf(crmDictTypes.invalid),
    lost: namesOf(crmDictTypes.lost),
    undecided: namesOf(crmDictTypes.undecided),
  }
  for (let ago = 0; ago < days; ago += step) {
    const turn = collection('customers').all().length
    const kind = inTurn<Kind>(['lost', 'invalid', 'lost', 'undecided', 'lost'], turn)
    const name = inTurn(names[kind], turn * 3 + ago)
    const clerkId = colleague(studio, storeId, inTurn(['网销', '前台', '门市'] as const, turn), turn).clerkId
    const at = (clock: string) => pastMoment(-ago, clock)
    const customer = addDemoCustomer(studio, storeId, turn, 0, {
      createTime: at('09:05'),
      contactTime: at('15:20'),
      updateTime: at('15:20'),
      firstStatusCode: statuses[kind],
      netSalesId: clerkId,
      netSalesTime: at('09:30'),
      ...(kind === 'undecided'
        ? { ...visit(at('14:00')), validStatus: validities.valid, uncertainCause: name, stage: 3 }
        : { validStatus: validities.useless, uselessType: uselessTypes[kind], uselessReason: name }),
    })
    const step = { customerId: customer.id, clerkId, time: customer.contactTime, details: name }
    noteFollowUp(studio, { ...step, action: kind === 'undecided' ? '到店未定' : '标记无用', reason: { kind, name } })
  }
}
