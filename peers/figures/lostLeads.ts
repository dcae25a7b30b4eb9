import type { FollowUp } from '../common/customers/customer'
import { noteFollowUp } from '../customers/addCustomer'
import { crmDictTypes } from '../customers/choices'
import { addDemoCustomer, colleague, inTurn, pastMoment } from '../customers/demoPeople'
import { daysBetween, today } from '../kernel/days'
import type { Studio } from '../kernel/records'

const statuses = { invalid: 'USELESS', lost: 'USELESS', undecided: 'UNCERTAIN' } as const
type Kind = Required<FollowUp>['reason']['kind']

/** Partners through whom customers come, beside the channels that every store begins with. */
function addPartners({ collection }: Studio, storeId: number) {
  const [place] = collection('channels').where({ storeId, channelName: '异业合作' })
  for (const channelName of place ? ['妇产医院', '幼儿园、学校'] : []) {
    collection('channels').insert({ ...place!, id: undefined, channelName, sort: Number(place!.sort) + 1 })
  }
}

/**
 * Enquiries since January of last year that came to nothing, until today. Like the finished orders of those years they are
 * too many for every test.
 */
export function addLostLeads(studio: Studio) {
  const { collection } = studio
  const days = daysBetween(`${Number(today().slice(0, 4)) - 1}-01-05`, today())
  const stores = collection('stores').all()
  for (const { id: storeId } of stores.filter(({ id }) => collection('packages').where({ storeId: id }).length)) {
    addPartners(studio, storeId)
    const namesOf = (type: number) =>
      collection('crmDicts')
        .where({ storeId, type, status: 1 })
        .map(({ dictName }) => dictName)
    const names = {
      invalid: namesOf(crmDictTypes.invalid),
      lost: namesOf(crmDictTypes.lost),
      undecided: namesOf(crmDictTypes.undecided),
    }
    for (const [place, day] of days.toReversed().entries()) {
      if (place % 2) continue
      const turn = collection('customers').all().length
      const kind = inTurn<Kind>(['lost', 'invalid', 'lost', 'undecided', 'lost'], turn)
      const name = inTurn(names[kind], turn * 3 + place)
      const at = (clock: string) => pastMoment(-place, clock)
      const clerkId = colleague(studio, storeId, inTurn(['网销', '前台', '门市'] as const, turn), turn).clerkId
      const customer = addDemoCustomer(studio, storeId, turn, 0, {
        createTime: `${day} 09:0${turn % 10}:00` < at('09:30') ? `${day} 09:0${turn % 10}:00` : at('09:30'),
        contactTime: at('15:20'),
        updateTime: at('15:20'),
        firstStatusCode: statuses[kind],
        netSalesId: clerkId,
        netSalesTime: at('09:30'),
        ...(kind === 'undecided'
          ? { validStatus: 1, uncertainCause: name, stage: 3, arrivalTime: at('14:00'), firstArrivalTime: at('14:00') }
          : { validStatus: 3, uselessType: kind === 'invalid' ? 1 : 2, uselessReason: name }),
      })
      const step = { customerId: customer.id, clerkId, time: customer.contactTime, details: name }
      noteFollowUp(studio, { ...step, action: kind === 'undecided' ? '到店未定' : '标记无用', reason: { kind, name } })
    }
  }
}
